import { navigate } from "../router";

const NAME = "change_code";

/**
 * What an e-mailed link proves whose it is with. It sets passwords, so it must not stay in the
 * address, which every request tells: it is kept for this step of the history, also over a reload.
 */
export function hideLinkCode(): void {
  const address = new URL(location.href);
  const code = address.searchParams.get(NAME);
  if (code === null) return;
  address.searchParams.delete(NAME);
  navigate(address.href, { replace: true, state: { [NAME]: code } });
}

/** The code of the link that opened this page; empty without one. */
export const linkCode = (): string => history.state?.[NAME] ?? "";
