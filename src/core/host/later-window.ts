/**
 * Opens a window whose address is only on its way. It opens at once, since browsers only let a click
 * open one, and is closed again when no address comes.
 */
export async function openWhenKnown(address: Promise<string | undefined>): Promise<void> {
  const opened = window.open("", "_blank");
  // The page that will be there must not lead this one elsewhere.
  if (opened) opened.opener = null;
  const found = await address;
  if (found) opened?.location.replace(found);
  else opened?.close();
}
