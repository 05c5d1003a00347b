import { navigate } from "../router";

const NAME = "change_code";

/**
 * Whoever has the code of an e-mailed link can set a password. So it leaves the address, which requests
 * tell to others, and the history keeps it with this page, also over a reload.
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
