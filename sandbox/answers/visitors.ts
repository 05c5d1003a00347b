import { type Handlers, refuse } from "../operation";

/** What the mailbox behind the visitors' pages says. */
export const handlers: Handlers = {
  zep_contact_us: ({ params }) =>
    params.email && params.message
      ? { message: `Thank you, ${params.first_name}. We will write to ${params.email}.` }
      : refuse(-1),

  user_unsub_email_notification: ({ params, account }) =>
    params.email === account.email ? {} : refuse(-1),
};
