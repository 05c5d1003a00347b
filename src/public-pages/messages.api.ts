declare module "../core/server/api" {
  interface Operations {
    /** What the contact form of the publisher's edition sends. */
    zep_contact_us: { sends: ContactMessage; gives: { message?: string } };
    user_unsub_email_notification: { sends: { email: string }; gives: unknown };
  }
}

export type ContactMessage = {
  first_name: string;
  last_name: string;
  email: string;
  institution: string;
  position: string;
  address: string;
  city: string;
  country: string;
  mobile: string;
  subject: string;
  message: string;
  /** The token of the human-verification widget, when it has given one. */
  t_Token: string | null;
};
