import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { buildApp, buildForNode, buildKit, buildPlatform } from './build.js';
import { findChromium } from './install.js';
import { upwardCalls } from './layers.js';
import { findPort } from './port.js';
import { watchFolders } from './watch.js';

/** Builds the app and serves it together with the demo business. */
export async function start() {
  await Promise.all([buildApp(), buildPlatform()]);
  serve(await findPort());
}

/** Like `start`, but builds again after each change; the open pages then reload themselves. */
export async function dev() {
  const buildAll = () => Promise.all([buildApp({ debug: true }), buildPlatform(), buildKit()]);
  await buildAll();
  const port = await findPort();
  let server = serve(port, '--dev');
  const rebuild = async () => {
    try {
      await buildAll();
    } catch (error) {
      // What is wrong in a source file, esbuild has printed. The last good version stays up.
      if (!(error instanceof Error && 'errors' in error)) console.error(error);
      return;
    }
    // A server that could not start is gone already.
    if (server.kill()) await once(server, 'exit');
    server = serve(port, '--dev');
  };
  let rebuilt = Promise.resolve();
  let isWaiting = false;
  watchFolders(['src', 'www', 'platform', 'journeys/kit'], () => {
    if (isWaiting) return; // the build that comes next has this change too
    isWaiting = true;
    rebuilt = rebuilt.then(() => {
      isWaiting = false;
      return rebuild();
    });
  });
}

/** Everything that must hold before a change may land. Further words choose test files: `npm test modal`. */
export async function test() {
  const chromium = findChromium();
  const words = process.argv.slice(3);
  const lint = () => run('biome', 'check');
  await Promise.all([
    !words.length && lint(),
    run('tsc', '-p', 'src'),
    run('tsc', '-p', '.'),
    buildPlatform(),
    buildKit(),
    buildApp(),
  ]);
  await run('vitest', 'run', ...words, { CHROMIUM: chromium });
  if (words.length) await lint(); // whoever tries a change sees its tests first
}

/** Writes `dist/`, and shows the calls that go up, so that they stay few and wanted. */
export async function build() {
  const started = Date.now();
  const { scripts, metafiles } = await buildApp();
  console.log(`Built ${scripts} scripts in ${Date.now() - started} ms. What goes up through vrel:`);
  for (const line of await upwardCalls(metafiles)) console.log(`  ${line}`);
}

/** Measures how quick the app is, each time beside something plain. Further words choose measures: `npm run bench table`. */
export async function bench() {
  await Promise.all([buildApp(), buildForNode('journeys/bench/bench.ts', 'dist/bench.js')]);
  spawn(process.execPath, ['dist/bench.js', ...process.argv.slice(3)], { stdio: 'inherit' });
}

/** Formats the code and mends what the linter can mend by itself. */
export async function format() {
  await run('biome', 'check', '--write');
}

/**
 * @param {number} port
 * @param {string[]} options
 */
function serve(port, ...options) {
  return spawn(process.execPath, ['dist/platform.js', String(port), ...options], { stdio: 'inherit' });
}

/**
 * Runs a tool of node_modules; a failure ends the whole command.
 * @param {string} tool
 * @param {(string | Record<string, string>)[]} words its arguments, and at last variables for it
 * @returns {Promise<void>}
 */
function run(tool, ...words) {
  const args = words.filter((word) => typeof word === 'string');
  const env = Object.assign({ ...process.env }, ...words.filter((word) => typeof word !== 'string'));
  return new Promise((done) => {
    spawn(`node_modules/.bin/${tool}`, args, { stdio: 'inherit', env }).once('exit', (code) =>
      code === 0 ? done() : process.exit(code ?? 1),
    );
  });
}
