import { page, userEvent } from "vitest/browser";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { navigate } from "../core/router";
import { holdReplies } from "../core/server/replies.fixture";
import { API_SERVICE } from "../core/server/service";
import { setUserStore } from "../core/stores";
import { ConfigureTenant } from "../tenants/apply-tenant";
import ProfileTab from "./ProfileTab.svelte";
import Settings from "./Settings.svelte";

test("a notification leads to the certificates, also from the settings themselves", async () => {
  vi.spyOn(API_SERVICE, "request").mockResolvedValue({ error_code: 0, data: [] as never });
  ConfigureTenant([{ is_certificate_enabled: 1 } as never]);
  setUserStore({ user_id: 7, active_role: "learner" });
  navigate("/learner/settings");
  render(Settings);
  const certificates = page.getByRole("tab", { name: "Certificates" });
  await expect.element(certificates).toHaveAttribute("aria-selected", "false");
  navigate("/learner/settings?get_route=certificates");
  await expect.element(certificates).toHaveAttribute("aria-selected", "true");
});

test("a profile that the server could not give comes from the device", async () => {
  const server = holdReplies();
  setUserStore({ user_id: 7, active_role: "learner" });
  const screen = render(ProfileTab, { isOffline: false });
  await (await server.next("user/profile")).reply(undefined, -1);
  await screen.rerender({ isOffline: true });
  await (await server.next("user/profile")).reply({ result: [{ full_name: "Zarmina" }] });
  await expect.element(page.getByLabelText("Full Name")).toHaveValue("Zarmina");
});

test("while one contact is proved, the other stays as it was typed", async () => {
  ConfigureTenant([{ is_account_verification_enabled: 1 } as never]);
  setUserStore({ user_id: 7, active_role: "teacher" });
  const phone_number = "93799000111";
  let profile: object = { full_name: "Farid", email: "old@school.test" };
  vi.spyOn(API_SERVICE, "request").mockImplementation(async ({ api }) => {
    if (api === "user/account/verification") {
      profile = { ...profile, phone_number, is_phone_number_verified: 1 };
    }
    return { error_code: 0, data: { result: [profile] } as never };
  });
  render(ProfileTab, { isOffline: false });
  const email = page.getByLabelText("Email");
  await email.fill("new@school.test");
  const phone = page.getByRole("textbox", { name: "Phone Number" });
  await phone.fill("799000111");
  await page.getByRole("button", { name: "Verify Now" }).last().click();
  await page.getByRole("dialog").getByRole("textbox").first().click();
  await userEvent.keyboard("123456{Enter}");
  await expect.element(phone).toBeDisabled();
  await expect.element(email).toHaveValue("new@school.test");
});
