import { vi } from "vitest";
import { API_SERVICE } from "./service";

type Call = {
  api: string;
  params: Record<string, unknown>;
  reply(data: unknown, error_code?: number): Promise<void>;
  /** No reply comes. */
  fail(): Promise<void>;
};

const settle = () => new Promise<void>((resolve) => setTimeout(resolve, 20));

/** Takes the server's place: a reply comes when the test gives it. */
export function holdReplies() {
  const calls: Call[] = [];
  vi.spyOn(API_SERVICE, "request").mockImplementation(
    ({ api, params }) =>
      new Promise((resolve, reject) =>
        calls.push({
          api,
          params,
          reply(data, error_code = 0) {
            resolve({ error_code, data } as never);
            return settle();
          },
          fail() {
            reject(new Error("lost"));
            return settle();
          },
        }),
      ),
  );
  return {
    /** The oldest call of a path that has not been taken yet. */
    next: (api: string) =>
      vi.waitFor(() => {
        const index = calls.findIndex((call) => call.api === api);
        if (index === -1) throw new Error(`nobody has called ${api}`);
        return calls.splice(index, 1)[0];
      }),
    waiting: () => calls.map(({ api }) => api),
  };
}
