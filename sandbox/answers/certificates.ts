/*
 * Answers two requests about certificates from one fixed list. The first gives a short row for
 * each entry; the second finds one entry by its id and adds the asking account's name and the
 * design as JSON text. Both read the same list, so an id from the first can be used in the second.
 */
import type { CertificateDesign, CertificateRecord } from "../../src/certificates/certificate";
import { type Handlers, refuse } from "../operation";

const design: CertificateDesign = {
  logos: { left_logo: "bagh-e-bala" },
  signature: { name: "Habib Wardak", sign_img: "principal", designation: "Principal" },
  body_text:
    "<p>This certifies that</p>__NAME_LINE__" +
    "<p>has completed all lessons of __COURSE_TITLE__ with great care.</p>",
};

/** Of the learner who asks: one in each language. */
const certificates: (CertificateRecord & { id: number; subject: string })[] = [
  { id: 1, subject: "Biology", grade: 7, avg_accuracy: 86.7, default_language: 0 },
  { id: 2, subject: "Physics", grade: 7, avg_accuracy: 92, default_language: 1 },
  { id: 3, subject: "Mathematics", grade: 6, avg_accuracy: 78.2, default_language: 2 },
];

export const handlers: Handlers = {
  get_user_certificates: () =>
    certificates.map(({ id, subject, avg_accuracy = 0, default_language }) => ({
      user_certificate_id: id,
      subject,
      avg_accuracy,
      default_language: Number(default_language),
    })),

  get_user_certificates_details({ params, account }) {
    // The id may come as text, so it is made a number before the strict comparison: "2" finds
    // Physics. An id that matches no entry ends in the refusal.
    const found = certificates.find(({ id }) => id === Number(params.user_certificate_id));
    if (!found) return refuse(-1);
    return [
      {
        ...found,
        full_name: account.full_name,
        certified_on: "2026-06-23T12:11:53",
        certificate_json: JSON.stringify(design),
      },
    ];
  },
};
