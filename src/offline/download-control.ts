/** What pages do to a download. The engine is loaded when it is first needed. */

export { pauseDownload, updateDownloadStatus } from "./engine/download-list";

type Engine = typeof import("./engine/download");
type Cancel = typeof import("./engine/cancel");

export const resumeDownload: Engine["resumeDownload"] = async (...parameters) =>
  (await import("./engine/download")).resumeDownload(...parameters);

export const cancelDownload: Cancel["cancelDownload"] = async (...parameters) =>
  (await import("./engine/cancel")).cancelDownload(...parameters);
