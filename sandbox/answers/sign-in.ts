/*
 * Signs people in by password, renews their tokens, and changes the active role or the language of
 * an account. Requests arrive with the caller's account already attached, apart from sign-in,
 * which looks the person up in the school's list. The tokens that were spent are the one state
 * kept here.
 */
import { type Handlers, refuse } from "../operation";
import { accounts, sessionOf, tokensFor, VISITOR } from "../people";
import { perSchool } from "../per-school";

/** Each renews a session once. */
const usedTokens = perSchool(() => new Set<string>());

export const handlers: Handlers = {
  loginMain({ params, school }) {
    // Emails and usernames must be stored in lower case to be found, since just the typed name is
    // lowered.
    const name = params.username.toLowerCase();
    const person = accounts(school).find(
      ({ email, username }) => email === name || username === name,
    );
    if (!person || params.password !== person.password) return refuse(-1);
    if (person.isUnverified) {
      return refuse(-10, "This verification link is either invalid or has expired.");
    }
    return sessionOf(person);
  },

  refresh_token({ account, token, school }) {
    if (account === VISITOR || usedTokens(school).has(token)) return { error_code: -1 };
    // Noted before new tokens go out, so the same token gets -1 the next time.
    usedTokens(school).add(token);
    return tokensFor(account);
  },

  switch_role({ params, account }) {
    const active_role = account.roles.find((role) => role === params.role);
    return active_role ? { active_role, ...tokensFor({ ...account, active_role }) } : refuse(-1);
  },

  user_switch_language({ params, account, school }) {
    const person = accounts(school).find(({ user_id }) => user_id === account.user_id);
    if (person) person.language = params.CurrentLanguage;
  },
};
