import { createHash } from 'node:crypto';
import { readFile, stat } from 'node:fs/promises';

const known = new Map<string, { changed: number; digest: string }>();

/** The digests by which clients know scripts and style sheets, for those of the paths where there is a file. */
export async function digestsOf(folder: string, paths: string[]): Promise<Record<string, string>> {
  const entries = await Promise.all(paths.map(async (path) => [path, await digestOf(`${folder}/${path}`)]));
  return Object.fromEntries(entries.filter(([, digest]) => digest));
}

export async function digestOf(file: string): Promise<string | undefined> {
  const changed = await stat(file).then(
    ({ mtimeMs }) => mtimeMs,
    () => undefined,
  );
  if (changed === undefined) return undefined;
  const last = known.get(file);
  if (last?.changed === changed) return last.digest;
  const hash = createHash('sha256').update(await readFile(file));
  const digest = `sha256-${hash.digest('base64')}`;
  known.set(file, { changed, digest });
  return digest;
}
