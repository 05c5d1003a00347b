/** Serves the files that a phone keeps: /device/data/1.mp4 is "data/1.mp4" in its file store. */
const PREFIX = "/device/";

addEventListener("install", () => skipWaiting());
addEventListener("activate", (event) => event.waitUntil(clients.claim()));
addEventListener("fetch", (event) => {
  const { origin, pathname } = new URL(event.request.url);
  if (origin === location.origin && pathname.startsWith(PREFIX)) {
    event.respondWith(answer(event.request, decodeURIComponent(pathname.slice(PREFIX.length))));
  }
});

async function find(path) {
  const storage = await navigator.storage.getDirectory();
  let folder = await storage.getDirectoryHandle("files");
  const names = path.split("/");
  const name = names.pop();
  for (const step of names) folder = await folder.getDirectoryHandle(step);
  return (await folder.getFileHandle(name)).getFile();
}

/** Videos are asked for in parts, and a part is read only when it is. */
async function answer(request, path) {
  const file = await find(path).catch(() => undefined);
  if (!file) return new Response(null, { status: 404 });
  const headers = { "content-type": file.type, "accept-ranges": "bytes" };
  const range = /^bytes=(\d+)-(\d*)$/.exec(request.headers.get("range") ?? "");
  if (!range) return new Response(file, { headers });
  const start = Number(range[1]);
  const end = Math.min(Number(range[2] || file.size), file.size - 1);
  headers["content-range"] = `bytes ${start}-${end}/${file.size}`;
  return new Response(file.slice(start, end + 1), { status: 206, headers });
}
