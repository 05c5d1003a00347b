import { openWhenKnown } from "../host/later-window";

/**
 * Opens a campus or a school in a window of its own, where `takeSignInLink` finds the session; none
 * when no token comes. It starts with a copy of this window's session storage.
 */
export function openSignInLink(
  address: string,
  fields: Record<string, unknown>,
  token: Promise<string | undefined>,
): Promise<void> {
  const link = token.then((jwt) => {
    if (!jwt) return;
    const parameters = Object.entries({ jwt, ...fields }).map(
      ([name, value]) => `${name}=${encodeURIComponent(String(value ?? ""))}`,
    );
    return new URL(`${address}?${parameters.join("&")}`, location.href).href;
  });
  return openWhenKnown(link);
}
