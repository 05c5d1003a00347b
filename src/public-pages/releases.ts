export type ReleaseInfo = {
  /** The installer's address. */
  path: string;
  version: string;
  releaseDate?: string;
};

async function read(address: string): Promise<string> {
  const reply = await fetch(address);
  if (!reply.ok) throw new Error(`${address} answers ${reply.status}.`);
  return reply.text();
}

/** The newest release of a program, from the "latest.yml" beside its installers. */
export async function readReleaseFeed(base: string): Promise<ReleaseInfo | undefined> {
  try {
    const feed = await read(`${base}latest.yml`);
    const file = /path:\s*(\S+)/.exec(feed)?.[1];
    const date = new Date(/releaseDate:\s*'(\S+)'/.exec(feed)?.[1] ?? NaN);
    return {
      path: file ? base + file : "",
      version: /version:\s*(\S+)/.exec(feed)?.[1] ?? "",
      releaseDate: isNaN(date.valueOf()) ? undefined : date.toDateString(),
    };
  } catch (error) {
    console.error("Error fetching or parsing YAML:", error);
  }
}

/** The notes as markup, which is still to be cleaned. */
export async function readReleaseNotes(base: string): Promise<string> {
  const [notes, { marked }] = await Promise.all([
    read(`${base}release_notes.txt`),
    import("marked"),
  ]);
  return marked.parse(notes.replaceAll("\r\n", "\n"), { async: false });
}
