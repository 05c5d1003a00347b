import { getLang } from "../core/language";

/** What a form's validator says of one field; the empty record when nothing is wrong with it. */
export type FieldResult = {
  /** 2 is an error. */
  errorStatus?: number;
  errorStr?: string;
  errorClass?: string;
};

export const fieldError = (textKey: string): FieldResult => ({
  errorStatus: 2,
  get errorStr() {
    return getLang(textKey);
  },
  errorClass: "text-danger",
});

/** Tells of something that people may leave as it is. */
export const fieldWarning = (textKey: string): FieldResult => ({
  errorStatus: 1,
  get errorStr() {
    return getLang(textKey);
  },
  errorClass: "text-warning",
});
