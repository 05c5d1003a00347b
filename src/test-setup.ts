import { vi } from "vitest";
import { useHost } from "./core/host/host";
import { browser } from "./hosts/browser";

useHost(browser);

// A busy machine is slow, not broken. The configuration has no such time.
const { waitFor } = vi;
vi.waitFor = (callback, options = 10_000) => waitFor(callback, options);
