/** Carries values that may hold the bytes of files, between a page and the server. */
export function pack(value) {
  const form = new FormData();
  const text = JSON.stringify(value ?? null, (_, part) => {
    if (!(part instanceof Uint8Array)) return part;
    const name = `bytes-${[...form.keys()].length}`;
    form.append(name, new Blob([part]));
    return { name };
  });
  form.append("value", text);
  return form;
}

/** Reads a request or a reply. */
export async function unpack(body) {
  const form = await body.formData();
  const files = new Map();
  for (const [name, file] of form) {
    if (name !== "value") files.set(name, new Uint8Array(await file.arrayBuffer()));
  }
  return JSON.parse(form.get("value"), (_, part) => files.get(part?.name) ?? part);
}
