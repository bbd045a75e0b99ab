import { copyFile, mkdtemp, readdir, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { version } from '../package.json';
import { TROUBLES } from './support/broken-stores';
import { startJourney } from './support/open-app';

/** The shell of a phone in small: it keeps its files in a folder, and downloads what the build has delivered. */
async function installShell(page: Page) {
  const folder = await mkdtemp(join(tmpdir(), 'phone-'));
  onTestFinished(() => rm(folder, { recursive: true }));
  const phone = { folder, questions: 0, downloads: 0, isOnline: true, offered: version };
  await page.exposeFunction('listFiles', () => readdir(folder));
  await page.exposeFunction('download', async (link: string, name: string) => {
    if (!phone.isOnline || phone.offered !== version) throw new Error('It is not there.');
    phone.downloads++;
    await copyFile(join('dist', new URL(link).pathname), join(folder, name));
  });
  await page.route('**/api/whitelabel/get/demo', (route) => {
    phone.questions++;
    return phone.isOnline ? route.fulfill({ json: { app_version: phone.offered } }) : route.abort();
  });
  await page.addInitScript((folder) => {
    const { listFiles, download } = window as any;
    const entry = (name: string) => ({ toURL: () => `file://${folder}/${name}`, remove: (done: () => void) => done() });
    class FileTransfer {
      download(link: string, target: string, saved: (file: object) => void, failed: () => void) {
        const name = target.split('/').pop() as string;
        download(link, name).then(() => saved(entry(name)), failed);
      }
    }
    const getFile = async (name: string, { create }: any, found: (file: object) => void, missing: () => void) =>
      create || (await listFiles()).includes(name) ? found(entry(name)) : missing();
    Object.assign(window, {
      cordova: {},
      device: { uuid: 'phone-1', platform: 'Android' },
      BuildInfo: { packageName: 'com.vrelhaven.demo' },
      FileTransfer,
      requestFileSystem: (_kind: number, _quota: number, opened: (system: object) => void) =>
        opened({ root: { getFile } }),
    });
    const ready = (): unknown => document.dispatchEvent(new Event('deviceready'));
    document.addEventListener('DOMContentLoaded', () => setTimeout(ready, 50));
  }, folder);
  return phone;
}

test('the installed app waits for its library, downloads it once, and then starts without a network or an update', async () => {
  const { page } = await startJourney();
  const phone = await installShell(page);
  const started = () => page.evaluate(() => document.body.classList.contains('DEVICE-APP'));
  const startedLater = () => page.clock.runFor(300).then(started);
  await page.clock.install();
  phone.isOnline = false;
  await page.goto(`file://${resolve('dist/app/index.html')}`);
  // Four questions belong to one start: with the fifth the app tries anew.
  await expect.poll(() => page.clock.runFor(1000).then(() => phone.questions)).toBe(5);
  phone.isOnline = true;
  await expect.poll(startedLater).toBe(true);
  const files = await readdir(phone.folder);
  expect(files).toHaveLength(10);
  expect(phone.downloads).toBe(10);

  for (const trouble of [{ offered: '99.0.0' }, { isOnline: false }]) {
    Object.assign(phone, trouble);
    await page.reload();
    expect(await started()).toBe(false);
    await expect.poll(startedLater).toBe(true);
    expect(await readdir(phone.folder)).toEqual(files);
    const onBoard = () => [getCountryName('CH'), label('yes', 'fr'), typeof vrel.firebase.init().database];
    expect(await page.evaluate(onBoard)).toEqual(['Switzerland', 'Oui', 'function']);
  }
  // Still without a network: scripts on demand are on board.
  await page.evaluate(
    () => new Promise<void>((loaded, failed) => vrel.require('rich-text', loaded, '', false, failed)),
  );
});

test.each(['the plain stores are full', 'all stores are blocked'] as const)('it starts when %s', async (trouble) => {
  const { page } = await startJourney();
  await installShell(page);
  await TROUBLES[trouble](page);
  await page.goto(`file://${resolve('dist/app/index.html')}`);
  await page.locator('body.DEVICE-APP').waitFor({ state: 'attached' });
});
