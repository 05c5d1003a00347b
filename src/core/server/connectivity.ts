import { LEARNING_API } from "../settings";

/** Known to some browsers only. */
type Connection = { effectiveType?: string; downlink?: number };

/** Writes to the console what the web view knows of its connection. */
export function checkNetworkBandwidth(): void {
  const { effectiveType, downlink }: Connection = Reflect.get(navigator, "connection") ?? {};
  const speed = downlink === undefined ? "unknown" : `${downlink} Mbps`;
  const status = navigator.onLine ? "online" : "offline";
  console.log(`Connection: ${effectiveType ?? "unknown"}, ${status}, downlink ${speed}`);
}

/** The web view's own word on the connection, without asking anybody. */
export function checkInternetStatus(): boolean {
  checkNetworkBandwidth();
  return navigator.onLine;
}

/** Whether the learning API answers. Never rejects. */
export async function checkInternet(): Promise<boolean> {
  const isThere = await fetch(`${LEARNING_API}internet/check`).then(
    (reply) => reply.status === 200,
    () => false,
  );
  console.log(isThere ? "Internet is available" : "No internet connection");
  return isThere;
}
