import { createHash } from "node:crypto";
import type { Page } from "@playwright/test";

const password = createHash("sha256").update("school-2026").digest("hex");

/** Opens the program with the stored session of one of the demo school's people. */
export async function openAs(page: Page, name: string, address: string, fields = {}) {
  const reply = await page.request.post("/api/login", {
    data: { username: `${name}@school.test`, password },
  });
  const { data } = await reply.json();
  await page.addInitScript(
    (user) => {
      if (!localStorage.user) localStorage.user = user;
    },
    JSON.stringify({ ...data, ...fields }),
  );
  await page.goto(address);
}
