import dayjs from "dayjs";
import { get } from "svelte/store";
import { host } from "../../core/host/host";
import { getLang } from "../../core/language";
import type { Id } from "../../core/records";
import { getAPIPath } from "../../core/server/api";
import { temporaryUserStore, userStore } from "../../core/stores";
import { showToast } from "../../core/toast";

const WORKBOOK = "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet";

declare module "../../core/server/api" {
  interface Operations {
    /** Answers with a workbook instead of an envelope. */
    class_attendance_summary: {
      sends: { institution_id: Id; class_id: Id; month: number; year: number };
      gives: Blob;
    };
  }
}

/** The month of an option, or this one. */
export function monthOf(value: string): { month: number; year: number } {
  const date = value ? dayjs(value) : dayjs();
  return { month: date.month() + 1, year: date.year() };
}

/** Saves the attendance of a class in a month. */
export async function downloadClassAttendanceReport(
  institution_id: Id,
  class_id: Id,
  month: string,
): Promise<void> {
  const token = get(temporaryUserStore)?.auth_token || get(userStore)?.auth_token;
  try {
    const reply = await fetch(getAPIPath("class_attendance_summary"), {
      method: "POST",
      headers: {
        "Content-Type": "application/json; charset=utf-8",
        Authorization: `Bearer ${token}`,
      },
      body: JSON.stringify({ institution_id, class_id, ...monthOf(month) }),
    });
    if (reply.status !== 200) return showToast(getLang("system_error"));
    const content = new Blob([await reply.arrayBuffer()], { type: WORKBOOK });
    await host.save(content, "class_attendance_report.xls");
  } catch (error) {
    console.warn("The attendance report was not saved.", error);
  }
}
