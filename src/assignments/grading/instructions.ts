import { get } from "svelte/store";
import { getEmbedTagUrl } from "../../core/content/embeds";
import { openWhenKnown } from "../../core/host/later-window";
import type { ModuleRecord } from "../../core/records";
import { CONTENT_HOST } from "../../core/settings";
import { userStore } from "../../core/stores";
import { openableAddress, resolveGenericContentUrl } from "../../content/content-launch";

/** How a teacher looks at the modules of an assignment: nothing that is done there counts. */

const asPreview = (address: string) =>
  `${address}&is_preview=1&user_id=${get(userStore).user_id || 0}`;

function previewLaunchUrl({ AbsoluteContentURL, launch_url }: ModuleRecord): string {
  const address = AbsoluteContentURL || launch_url;
  return address ? asPreview(address) : "";
}

/** Only the content service knows what a preview is. */
function previewDirectUrl({ direct_url = "" }: ModuleRecord): string {
  const { host } = new URL(CONTENT_HOST, location.href);
  return direct_url.includes(host) ? asPreview(direct_url) : direct_url;
}

async function addressOf(item: ModuleRecord): Promise<string> {
  const type = item.content_type.toLowerCase();
  if (item.content_type === "EMBED_TAG") {
    const { direct_url = "" } = item;
    const source = direct_url.includes("<iframe") && getEmbedTagUrl(direct_url);
    return source || previewLaunchUrl(item);
  }
  if (type === "assessment" || type === "e_book") return previewLaunchUrl(item);
  // A copy: the search writes down what it finds.
  const found =
    (type === "video" || type === "document") && (await resolveGenericContentUrl({ ...item }));
  return found || previewDirectUrl(item) || previewLaunchUrl(item);
}

export const openInstructionModule = (item: ModuleRecord) =>
  openWhenKnown(addressOf(item).then(openableAddress));
