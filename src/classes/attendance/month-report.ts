import dayjs from "dayjs";
import type { Id } from "../../core/records";
import { getLang } from "../../core/language";
import { saveWorkbook } from "../../core/server/workbooks";
import { showToast } from "../../core/toast";

declare module "../../core/server/api" {
  interface Operations {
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
export function downloadClassAttendanceReport(
  institution_id: Id,
  class_id: Id,
  month: string,
): Promise<void> {
  const fields = { institution_id, class_id, ...monthOf(month) };
  return saveWorkbook("class_attendance_summary", fields, "class_attendance_report.xls").catch(
    (error) => {
      console.warn("The attendance report did not come.", error);
      showToast(getLang("unable_to_connect"));
    },
  );
}
