import { optionOf, relayClickerPress } from "../../core/host/clicker-relay";
import { getLang } from "../../core/language";
import { showToast } from "../../core/toast";
import { shell } from "./shell";

const RETRY_EVERY = 6000;

/** Looks for a clicker station until one is connected, and again after it is gone. */
export function followClickers(): void {
  const { listenToClickers } = shell();
  if (!listenToClickers) return;
  let search: ReturnType<typeof setInterval> | undefined;

  function report(text: string) {
    const [kind, clicker_id, button] = text.split("|");
    if (kind === "key") {
      relayClickerPress({ clicker_id, option: optionOf(button) ?? button });
    } else if (text === "connected: 1") {
      clearInterval(search);
      showToast(getLang("clicker_connected"), true);
    } else if (text === "connected: 0") {
      showToast(getLang("clicker_disconnected"));
      start();
    }
  }
  const fail = (reason: unknown) => alert(`error${JSON.stringify(reason)}`);
  const start = () => {
    clearInterval(search);
    search = setInterval(() => listenToClickers(report, fail), RETRY_EVERY);
  };
  start();
}
