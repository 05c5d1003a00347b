/**
 * Opens a campus or a school in a window of its own, where `takeSignInLink` finds the session. The
 * window opens at once, since browsers only let a click open one, and is closed again when no token
 * comes. It starts with a copy of this window's session storage.
 */
export async function openSignInLink(
  address: string,
  fields: Record<string, unknown>,
  token: Promise<string | undefined>,
): Promise<void> {
  const opened = window.open("", "_blank");
  const jwt = await token;
  if (!jwt) {
    opened?.close();
    return;
  }
  const parameters = Object.entries({ jwt, ...fields }).map(
    ([name, value]) => `${name}=${encodeURIComponent(String(value ?? ""))}`,
  );
  opened?.location.replace(new URL(`${address}?${parameters.join("&")}`, location.href));
}
