/** What a deployment's server says of its files, too: under `assets/` a changed one has another name. */
export function sayHowLong(request, response, next) {
  const isLasting = request.url.startsWith("/assets/");
  const value = isLasting ? "public, max-age=31536000, immutable" : "no-cache";
  response.setHeader("Cache-Control", value);
  next();
}

export function lastingFiles() {
  return {
    name: "lasting-files",
    configurePreviewServer: ({ middlewares }) => void middlewares.use(sayHowLong),
  };
}
