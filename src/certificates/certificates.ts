import { getLang, getLangOfComputedKey, languageByNumber } from "../core/language";
import type { Id } from "../core/records";
import { callWebAPI } from "../core/server/api";
import { askForRows } from "../core/server/ask";
import type { CertificateRecord } from "./certificate";

export type CertificateEntry = {
  user_certificate_id: Id;
  subject: string;
  /** The number of a language. */
  default_language: number;
  /** In percent. */
  avg_accuracy: number;
};

declare module "../core/server/api" {
  interface Operations {
    get_user_certificates: { sends: object; gives: CertificateEntry[] };
    get_user_certificates_details: {
      sends: { user_certificate_id: Id };
      gives: CertificateRecord[];
    };
  }
}

export const loadCertificates = () => askForRows("get_user_certificates");

/** Rejects with the reason when there is none; nobody has been told of it. */
export async function findCertificate(user_certificate_id: Id): Promise<CertificateRecord> {
  const fields = { user_certificate_id, isMute: true };
  const call = callWebAPI("get_user_certificates_details", fields);
  const reply = await call.catch(() => Promise.reject(new Error(getLang("unable_to_connect"))));
  const [record] = reply.error_code === 0 ? (reply.data ?? []) : [];
  if (!record) throw new Error(reply.error_message || getLang("certificate_not_found"));
  return record;
}

/** "Biology (English)" */
export function certificateTitle(
  subject: string | undefined = "",
  language: number | string | undefined,
): string {
  const name = getLangOfComputedKey(subject.toLowerCase()) ?? subject;
  return `${name} (${getLang(languageByNumber(language).title)})`;
}
