import { writable } from "svelte/store";

/** Whether clicker questions can run: only the classroom server's bridge tells it. */
export const clickerStatusStore = writable({
  isClickerConnected: false,
  isServerConnected: false,
});
