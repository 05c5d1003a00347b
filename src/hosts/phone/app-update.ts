import { getJSON } from "../../core/content/files";
import { APP_DOWNLOAD_PAGE, APP_VERSIONS } from "../../core/settings";
import { updateInternetStore } from "../../core/stores";
import { shell } from "./shell";

/** Whether a dotted version is newer than another; a missing part counts as 0. */
export function isNewer(version: string, installed: string): boolean {
  const parts = version.split(".").map(Number);
  const known = installed.split(".").map(Number);
  for (let place = 0; place < Math.max(parts.length, known.length); place++) {
    const difference = (parts[place] ?? 0) - (known[place] ?? 0);
    if (difference) return difference > 0;
  }
  return false;
}

/** Offers a newer app, where the deployment names a list of its versions. */
export async function checkAndroidVersionAndUpdate(): Promise<void> {
  // Whoever closed the app to update it has not answered the question of the last run.
  updateInternetStore({ isAndroidAppUpdate: false });
  const installed = shell().version;
  if (!installed || !APP_VERSIONS) return;
  try {
    const { data } = await getJSON<{ version: string }>(APP_VERSIONS);
    if (!isNewer(data.version, installed)) return;
    updateInternetStore({ isAndroidAppUpdate: true, apkDownloadUrl: APP_DOWNLOAD_PAGE });
  } catch (error) {
    console.warn("The app's version could not be checked.", error);
  }
}
