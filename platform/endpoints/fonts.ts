import { readFile } from 'node:fs/promises';
import { own } from '../../src/pure/own';
import { Failure } from '../hosted/failure';
import type { Call } from '../server/call';
import { Reply } from '../server/reply';
import type { Route } from '../server/route';

/** One small file for each family: Latin letters in all weights. The device has the other letters. */
const FILES: Record<string, string> = {
  'Source Sans': '@fontsource-variable/source-sans-3/files/source-sans-3-latin-wght-normal.woff2',
};

/** A font that is at hand at once spares returning guests the change of letters. */
const FOR_A_WEEK = { 'cache-control': 'public, max-age=604800' };

/** The fonts that businesses choose. */
export const fontRoutes: Route[] = [
  ['GET', 'MAIN', 'kesto-font-server', declaration],
  ['GET', 'MAIN', 'kesto-font-file', file],
];

/** Words show in the device's font until this one is there. A family without a file is looked for on the device. */
function declaration({ form }: Call): Reply {
  const family = form.text('font');
  if (!/^[\w -]+$/.test(family)) throw new Failure(400, 'Invalid font name');
  const face = (weight: string, source: string) =>
    `@font-face { font-family: "${family}"; font-weight: ${weight}; font-display: swap; src: ${source}; }\n`;
  const faces = own(FILES, family)
    ? face('200 900', `url("kesto-font-file?font=${encodeURIComponent(family)}") format("woff2")`)
    : face('normal', `local("${family}")`) + face('bold', `local("${family} Bold")`);
  return new Reply(faces, 'text/css', FOR_A_WEEK);
}

async function file({ form }: Call): Promise<Reply> {
  const path = own(FILES, form.text('font'));
  if (!path) throw new Failure(404, 'Unknown font');
  return new Reply(await readFile(`node_modules/${path}`), 'font/woff2', FOR_A_WEEK);
}
