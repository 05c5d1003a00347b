import { latinDigits } from "../core/values/numbers";
import type { DateOptions } from "../ui/date-picker";

const DAY = /^(\d{4})\D(0?[1-9]|1[0-2])\D(0?[1-9]|[12]\d|3[01])$/;

/** How a birthday is picked or typed: nobody likes to leaf through a calendar for so many years. */
export const BIRTHDAY = {
  dateFormat: "Y-m-d",
  allowInput: true,
  /** Of "5/3/2010" the picker would read the year alone and take its first day: it is no date here. */
  parseDate(text) {
    const [, year, month, day] = DAY.exec(latinDigits(text.trim())) ?? [];
    return new Date(Number(year), Number(month) - 1, Number(day));
  },
} satisfies DateOptions;
