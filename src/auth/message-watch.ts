import { host } from "../core/host/host";

/** Takes the code out of the SMS that brings it, on phones that let the program read it. */
export function watchMessages(found: (code: string) => void) {
  const { messages } = host;
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** Changes with every watch: what an earlier one still brings is nobody's code. */
  let running: object | undefined;

  async function read() {
    if (!messages || running) return;
    const mine = (running = {});
    try {
      const text = await messages.next();
      const code = /\b\d{6}\b/.exec(text)?.[0];
      if (code && running === mine) found(code);
    } catch (error) {
      console.warn("No SMS could be read.", error);
    }
    if (running === mine) running = undefined;
  }

  return {
    start(delay: number) {
      clearTimeout(timer);
      timer = setTimeout(read, delay);
    },
    stop() {
      clearTimeout(timer);
      if (running) void messages?.stop?.().catch(console.warn);
      running = undefined;
    },
  };
}
