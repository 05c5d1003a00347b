import "icon-font.css";
import "./styles/index.css";
import "./texts";
import "./ui/above";
import { mount } from "svelte";
import { loadCleaner } from "./core/content/clean-markup";
import App from "./App.svelte";
import { host } from "./core/host/host";
import { chooseHost } from "./hosts";
import { changeFavicon } from "./tenants/favicon";
import { storedTextsReady } from "./core/language";
import { followOtherWindows } from "./core/session/other-windows";
import { readOpeningAddress } from "./core/session/opening-address";
import { keepContexts } from "./core/page-context.svelte";
import { startRouter } from "./core/router";
import { beginDay, fetchAhead } from "./main-routes";
import { leaveRefreshPage } from "./core/session/session";
import { whenIdle } from "./core/when-idle";
import { guardCoveredPage } from "./ui/cover";
import { keepPlace } from "./ui/keep-place";

readOpeningAddress();
keepContexts();
startRouter(fetchAhead);
followOtherWindows();
leaveRefreshPage();
guardCoveredPage();
keepPlace();
window.onload = () => {
  changeFavicon();
  whenIdle(loadCleaner);
};

async function start(): Promise<void> {
  await chooseHost();
  if (host.device) await (await import("./device-program")).startDeviceProgram();

  // A device that shows Pashto or Dari waits for its texts, so that no page starts without them.
  const texts = storedTextsReady();
  // The page is on its way meanwhile, together with the frame around it.
  if (!host.device) beginDay().catch(console.error);
  fetchAhead(location.pathname);
  await texts;
  mount(App, { target: document.body });
}

// Nothing waits for it here: what it loads needs this file to have run to its end.
void start();
