import { accounts, PASSWORD_DIGEST, sessionOf, tokensFor } from "./accounts";
import { type Operations, refuse } from "./operation";

export function sessionOperations(): Operations {
  return {
    loginMain({ params }) {
      const person = accounts.find(({ email }) => email === params.username?.toLowerCase());
      if (!person || params.password !== PASSWORD_DIGEST) return refuse(-1);
      if (person.isUnverified) {
        return refuse(-10, "This verification link is either invalid or has expired.");
      }
      return sessionOf(person);
    },

    refresh_token: ({ account }) => (account ? tokensFor(account) : { error_code: -1 }),

    switch_role({ params, account }) {
      if (!account?.roles.includes(params.role)) return refuse(-1);
      return { active_role: params.role, ...tokensFor({ ...account, active_role: params.role }) };
    },

    user_switch_language({ params, account }) {
      const person = accounts.find(({ user_id }) => user_id === account?.user_id);
      if (person) person.language = params.CurrentLanguage;
      return {};
    },
  };
}
