import { useHost } from "./core/host/host";
import { browser } from "./hosts/browser";

useHost(browser);
