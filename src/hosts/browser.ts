import { followLink, objectAddress } from "../core/host/files";
import type { Host } from "../core/host/host";

/** A browser protects no passwords: there they live for the run alone. */
const kept = new Map<string, string>();

export const browser: Host = {
  async save(content, name) {
    const address = URL.createObjectURL(content);
    followLink(address, name);
    // The download reads the address after the click.
    setTimeout(() => URL.revokeObjectURL(address), 60_000);
    return name;
  },
  show: async (content) => objectAddress(content),
  passwords: {
    read: async (entry) => kept.get(entry) ?? "",
    write: async (entry, password) => void kept.set(entry, password),
    remove: async (entry) => void kept.delete(entry),
  },
  libraries: () => `${location.origin}/libs/`,
  refusals: {},
};
