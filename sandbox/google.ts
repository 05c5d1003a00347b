import { getName } from "../src/core/values/text";
import type { School } from "./per-school";
import { accounts } from "./people";

/** Whom a token of the page that plays Google's part names; see content/google.html. */
export const emailIn = (token: string) => token.replace(/^google\./, "");

/** What Google tells the program of somebody who has signed in there. */
export function googleUser(school: School, token: string) {
  const email = emailIn(token);
  const known = accounts(school).find((person) => person.email === email);
  const [given_name, family_name] = getName(known?.full_name ?? "Nadia Rasuli");
  return { email, given_name, family_name };
}
