/*
 * Starts the built app from its file, as a phone would, and checks how it fetches, updates and
 * keeps its library and pictures. installShell gives the page the plugins of a device, which work
 * on a real temporary folder through exposed functions, and returns the object `phone`. A test
 * changes the fields of `phone` to cut the network, lose a file or offer another version, and
 * reads its counters to see what the app has asked for. installShell has to run before goto,
 * because its script only enters pages that load afterwards.
 */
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
  // The handlers read this object anew at each call, so a change made by a test takes effect at
  // once, without a reload.
  const phone = {
    folder,
    questions: 0,
    downloads: 0,
    isOnline: true,
    /** The line breaks at each start. */
    losesFirst: false,
    offered: version,
    opened: [] as string[][],
    lost: '',
  };
  await page.exposeFunction('listFiles', () => readdir(folder));
  await page.exposeFunction('download', async (link: string, name: string) => {
    // An empty `lost` loses nothing. Without the first check it would lose everything, as each
    // string includes the empty one.
    const isLost = phone.lost && link.includes(phone.lost);
    if (!phone.isOnline || isLost) throw new Error('It is not there.');
    phone.downloads++;
    await copyFile(join('dist', new URL(link).pathname), join(folder, name));
  });
  await page.exposeFunction('removeFile', (name: string) => rm(join(folder, name), { force: true }));
  await page.exposeFunction('openWith', (...document: string[]) => phone.opened.push(document));
  await page.route('**/api/whitelabel/get/demo', (route) => {
    // Questions that fail count too. `losesFirst` hits question 1 only, so the count has to go
    // back to 0 before each start that shall lose it.
    phone.questions++;
    return phone.isOnline && !(phone.losesFirst && phone.questions === 1)
      ? route.fulfill({ json: { app_version: phone.offered, plugins: { js: [] } } })
      : route.abort();
  });
  // Runs before the page's own scripts at each load, reloads included, while the files stay in the
  // folder in between.
  await page.addInitScript((folder) => {
    const { listFiles, download, removeFile, openWith } = window as any;
    const entry = (name: string) => ({
      toURL: () => `file://${folder}/${name}`,
      remove: (done: () => void) => removeFile(name).then(done),
      file: (described: (file: object) => void) => described({ type: name.endsWith('.png') ? 'image/png' : null }),
    });
    class FileTransfer {
      download(link: string, target: string, saved: (file: object) => void, failed: () => void) {
        const name = target.split('/').pop() as string;
        download(link, name).then(() => saved(entry(name)), failed);
      }
    }
    // With `create` the entry is handed out even if no file exists yet; the download fills it.
    // Otherwise the file has to be in the folder, or `missing` is called.
    const getFile = async (name: string, { create }: any, found: (file: object) => void, missing: () => void) =>
      create || (await listFiles()).includes(name) ? found(entry(name)) : missing();
    const showOpenWithDialog = (url: string, type: string, { success }: any) => openWith(url, type).then(success);
    Object.assign(window, {
      cordova: { plugins: { fileOpener2: { showOpenWithDialog } } },
      device: { uuid: 'phone-1', platform: 'Android' },
      BuildInfo: { packageName: 'com.vrelhaven.demo' },
      FileTransfer,
      requestFileSystem: (_kind: number, _quota: number, opened: (system: object) => void) =>
        opened({ root: { getFile } }),
    });
    const ready = (): unknown => document.dispatchEvent(new Event('deviceready'));
    // The event comes 50 ms after the document is parsed, so scripts that run while it is parsed
    // can already listen for it.
    document.addEventListener('DOMContentLoaded', () => setTimeout(ready, 50));
  }, folder);
  return phone;
}

test('the installed app waits for its library, downloads it once, and then starts without a network or an update', async () => {
  const { page } = await startJourney();
  const phone = await installShell(page);
  const started = () => page.evaluate(() => document.body.classList.contains('DEVICE-APP'));
  // Each poll moves the page's clock on by 300 ms, so the app's own pauses need not be waited for
  // in full.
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

  // The update that comes at last is the same library. So it names another version than the one that is offered.
  const update = '9.9.999';
  // Four starts in a row, each with what changes before it and whether the new files are there
  // after it. First, downloads with the new version in their link fail and the old library stays;
  // then the network is gone; then the update gets through; at last the new library starts
  // offline.
  for (const [change, isUpdated] of [
    [{ offered: update, lost: update }, false],
    [{ isOnline: false }, false],
    [{ isOnline: true, lost: '' }, true],
    [{ isOnline: false }, true],
  ] as const) {
    Object.assign(phone, change, { questions: 0 });
    await page.reload();
    expect(await started()).toBe(false);
    await expect.poll(startedLater).toBe(true);
    // One question is enough even when it fails, because a whole library is on board. The very
    // first start had to ask again.
    expect(phone.questions).toBe(1);
    const areFirst = async () => (await readdir(phone.folder)).map((name) => files.includes(name));
    // Ten times true means that the first library is untouched, ten times false that its files are
    // gone and ten others are there. The files may still change after the start, hence the poll.
    await expect.poll(areFirst).toEqual(Array(10).fill(!isUpdated));
    const onBoard = () => [getCountryName('CH'), label('yes', 'fr'), typeof vrel.firebase.init().database];
    expect(await page.evaluate(onBoard)).toEqual(['Switzerland', 'Oui', 'function']);
  }
  // Still without a network: scripts on demand are on board.
  await page.evaluate(
    () => new Promise<void>((loaded, failed) => vrel.require('rich-text', loaded, '', false, failed)),
  );
});

test('the installed app whose first question fails at each start fetches the new version for the next one', async () => {
  const { page } = await startJourney();
  const phone = await installShell(page);
  await page.clock.install();
  const start = async () => {
    phone.questions = 0;
    await page.goto(`file://${resolve('dist/app/index.html')}`);
    const started = () => page.evaluate(() => document.body.classList.contains('DEVICE-APP'));
    await expect.poll(() => page.clock.runFor(300).then(started)).toBe(true);
    return page.evaluate(() => options.version);
  };
  const notes = () =>
    page.evaluate(() => ['code_version', 'code_update'].map((key) => vrel.storage.get(`localUser.${key}`)));
  expect(await start()).toBe(version);

  Object.assign(phone, { losesFirst: true, offered: '9.9.999' });
  expect(await start()).toBe(version);
  // The lost question is made up for while the app runs. The answer is noted as `code_update`, but
  // the running version stays the same until the next start.
  await page.clock.runFor(3000);
  await expect.poll(notes).toEqual([version, '9.9.999']);
  expect(await page.evaluate(() => options.version)).toBe(version);

  // Without a network the new version can only start if the run before has already fetched its
  // files.
  phone.isOnline = false;
  expect(await start()).toBe('9.9.999');
  await expect.poll(notes).toEqual(['9.9.999', '']);
  // Ten and not twenty: the files of the old version have to go.
  await expect.poll(() => readdir(phone.folder)).toHaveLength(10);
});

test('the installed app tries anew as long as it has half a library', async () => {
  const { page, failures } = await startJourney();
  const phone = await installShell(page);
  phone.lost = '/login.js';
  await page.clock.install();
  await page.goto(`file://${resolve('dist/app/index.html')}`);
  const passed = () => page.clock.runFor(1000);
  // One file can't be had, and the others are not enough to start, so the app asks a second time.
  await expect.poll(() => passed().then(() => phone.questions)).toBe(2);
  phone.lost = '';
  await expect.poll(() => passed().then(() => page.locator('body.DEVICE-APP').count())).toBe(1);
  expect(failures).toEqual([]);
});

test('the installed app hands a document to another app, and keeps pictures for when the network is gone', async () => {
  const { page, origin } = await startJourney();
  const phone = await installShell(page);
  const source = `${origin}/app/media/image/harbour.png`;
  const start = async () => {
    await page.goto(`file://${resolve('dist/app/index.html')}`);
    await page.locator('body.DEVICE-APP').waitFor({ state: 'attached' });
  };
  const show = () =>
    page.evaluate((source) => {
      $('<img class="shown">').attr('src', vrel.play.helpers.cacheImage(source)).appendTo('body');
    }, source);
  // Gives 0 until the picture has really loaded, so the polls don't accept an address that shows
  // nothing.
  const shown = () =>
    page
      .locator('.shown')
      .last()
      .evaluate((picture: HTMLImageElement) => picture.naturalWidth && picture.src);

  await start();
  await page.evaluate((link) => vrel.plugins.fileOpener2('Floor plan', link), source);
  // The title becomes the file's name, "Floor plan" turning into floor_plan.png, and the type is
  // the one that the entry describes.
  await expect.poll(() => phone.opened).toEqual([[`file://${phone.folder}/floor_plan.png`, 'image/png']]);
  await page.getByText('Downloading').waitFor({ state: 'detached' });
  await show();
  await expect.poll(shown).toBe(source);
  // The picture is kept in the background. The next start can count on it only once it is noted
  // here.
  await page.waitForFunction(() => vrel.storage.get('localUser.imgCache').includes('harbour'));

  phone.isOnline = false;
  await start();
  await show();
  await expect.poll(shown).toContain(`file://${phone.folder}/`);

  // The device has cleaned up by itself.
  await rm(new URL(String(await shown())));
  await start();
  // With its file gone, the picture has to come from its source again instead of from a dead file
  // address.
  await show();
  await expect.poll(shown).toBe(source);
});

test.each(['the plain stores are full', 'all stores are blocked'] as const)('it starts when %s', async (trouble) => {
  const { page } = await startJourney();
  await installShell(page);
  // The trouble is set up before the page opens, and the start has to finish all the same.
  await TROUBLES[trouble](page);
  await page.goto(`file://${resolve('dist/app/index.html')}`);
  await page.locator('body.DEVICE-APP').waitFor({ state: 'attached' });
});
