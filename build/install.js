import { execFileSync } from 'node:child_process';
import { accessSync, constants, existsSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, resolve } from 'node:path';

const STAMP = 'node_modules/.installed';

/** Installs the packages of the lock file, unless they are there already. */
export function installPackages() {
  const wanted = readFileSync('package-lock.json', 'utf8');
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === wanted) return;
  console.log('Installing packages ...');
  execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], { stdio: 'inherit' });
  writeFileSync(STAMP, wanted);
}

/** On a Mac, Chrome isn't on the PATH. */
const CHROME_ON_MAC = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome';
const BROWSERS = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', CHROME_ON_MAC];

/** The path of a Chromium for the browser journeys. */
export function findChromium() {
  const found = process.env.CHROMIUM ?? BROWSERS.map(onPath).find(Boolean);
  if (found) return found;
  if (process.getuid?.() === 0 && onPath('apt-get')) {
    console.log('Installing Chromium for the browser journeys ...');
    execFileSync('apt-get', ['update', '-qq'], { stdio: 'ignore' });
    execFileSync('apt-get', ['install', '-y', '-qq', 'chromium-headless-shell'], { stdio: 'ignore' });
    const installed = onPath('chromium-headless-shell');
    if (installed) return installed;
  }
  throw new Error('The browser journeys need Chromium: install it, or name its path in the variable CHROMIUM.');
}

/** @param {string} name */
function onPath(name) {
  return (process.env.PATH ?? '')
    .split(delimiter)
    .map((folder) => resolve(folder, name))
    .find(isExecutable);
}

/** @param {string} path */
function isExecutable(path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
