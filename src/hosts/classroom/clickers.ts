import { optionOf, relayClickerPress } from "../../core/host/clicker-relay";
import { clickerStatusStore } from "../../clickers/clicker-status";
import { getLang } from "../../core/language";
import { showToast } from "../../core/toast";

/** A small program on this computer that speaks with the clicker station. */
const BRIDGE = "ws://127.0.0.1:9454";
const RECONNECT_AFTER = 5000;

let bridge: WebSocket | undefined;
let pending: ReturnType<typeof setTimeout> | undefined;

const tell = (isClickerConnected: boolean, isServerConnected: boolean) =>
  clickerStatusStore.set({ isClickerConnected, isServerConnected });

function hear(text: string): void {
  const { connected, key_id, button_id } = JSON.parse(text) ?? {};
  if (connected === true) {
    showToast(getLang("clicker_connected"), true);
    tell(true, true);
  } else if (connected === false) {
    showToast(getLang("clicker_disconnected"));
    tell(false, true);
  } else if (key_id !== undefined && button_id !== undefined) {
    relayClickerPress({ clicker_id: key_id, option: optionOf(button_id) });
  }
}

/** Connects now, unless the bridge is connected; it also comes back by itself. */
export function tryClickerConnection(): void {
  if (bridge) return;
  clearTimeout(pending);
  bridge = new WebSocket(BRIDGE);
  bridge.addEventListener("open", () => tell(false, true));
  bridge.addEventListener("message", ({ data }) => hear(data));
  bridge.addEventListener("close", () => {
    bridge = undefined;
    tell(false, false);
    pending = setTimeout(tryClickerConnection, RECONNECT_AFTER);
  });
}
