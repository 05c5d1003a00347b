import { LEARNING_API } from "./settings";

/** The web view's own word on the connection, without asking anybody. */
export function checkInternetStatus(): boolean {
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
