/*
 * Chooses files in an upload tile and sends one to storage, watching what the page shows and what
 * the form is told. The tile tests share a helper that builds the tile from a set of rules and
 * waits until a choice has been handled. File names are compared as plain text throughout, which
 * also shows that nothing in them was taken for markup. The upload test works on a bare page whose
 * clock it moves itself, to reach the point of giving up without waiting for it.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openKit } from './support/kit';
import { openPlainPage } from './support/plain-page';

/**
 * Put into the page as HTML, this name would set a variable, and as a Vue template its end would
 * turn into 49. The tests expect it back letter for letter.
 */
const HOSTILE = '<img src=x onerror="window.ran=1">{{7*7}}';
/** One pixel that lets half of the light through. */
const PIXEL =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfz0AEYBxVSF+FAP5FDvcfRYWgAAAAAElFTkSuQmCC';

const picture = async (name: string) => ({
  name,
  mimeType: 'image/png',
  buffer: await readFile('www/media/image/harbour.png'),
});
const small = (name: string) => ({ name, mimeType: 'image/png', buffer: Buffer.from(PIXEL, 'base64') });
const text = (name: string) => ({ name, mimeType: 'text/plain', buffer: Buffer.from('soup') });

/** A page with an upload tile, and how files are chosen there. */
async function openTile(rules: Record<string, unknown>) {
  const page = await openKit('Buttons');
  await page.evaluate((rules) => {
    // Adds one word to an attribute per handled choice. The number of words is the signal that the
    // tests wait for, so a choice must not contain spaces.
    const chosen = (choice: string) => tile.attr('data-choices', `${tile.attr('data-choices') ?? ''} ${choice}`.trim());
    const tile = vrel.ele.fileUpload('menu', rules, null, 'tried', chosen).prependTo('#content');
  }, rules);
  const tile = page.locator('.tried');
  const choices = async () => (await tile.getAttribute('data-choices'))?.split(' ') ?? [];
  const choose = async (...files: { name: string; mimeType: string; buffer: Buffer }[]) => {
    const before = (await choices()).length;
    // The tile holds several file inputs. Those with the attribute keep earlier choices, and the
    // one without it takes the next.
    await tile.locator('input:not([data-file-input])').setInputFiles(files);
    await expect.poll(async () => (await choices()).length).toBe(before + 1);
  };
  const names = () => tile.locator('.vrel-upload-file-name').allTextContents();
  return { page, tile, choose, names };
}

const toasts = (page: Page) => page.locator('.kesto-toast-title').allInnerTexts();

test('files that break a rule are named and left out, whatever they are called', async () => {
  const rules = { 'data-vrel-accept': 'image/png', 'data-vrel-min-width': 2, 'data-vrel-no-transparency': 1 };
  const { page, tile, choose, names } = await openTile({ ...rules, multiple: 1 });
  await choose(await picture(`${HOSTILE}.png`), small(HOSTILE), text('notes'));
  expect(await names()).toEqual([`${HOSTILE}.png`]);
  // The small picture breaks two rules and gets one message with two lines; the text file gets a
  // message of its own.
  expect(await toasts(page)).toEqual([
    `The picture is too narrow, it needs at least 2px ${HOSTILE}\nThe picture must not be transparent: ${HOSTILE}`,
    'This type of file is not allowed: notes',
  ]);
  // The numbers are positions within the choice: 0 is the accepted picture, 1 the small one and 2
  // the text file. The input still holds all three, so the refused ones have to be marked.
  expect(await tile.locator('[data-file-input]').first().getAttribute('data-deleted-files')).toBe('[1,2]');

  const storedName = HOSTILE.replace('.', '_');
  await page.evaluate((name) => {
    // The name sits between the "-Z-" and the final ".pdf" of an encoded address. The helper has
    // to cut out exactly this part and decode it.
    const address = `https://files.example/o/uploads%2Fa-Z-${encodeURIComponent(name)}.pdf?alt=media`;
    vrel.firebase.helpers.getFileInformation(address).addClass('stored').prependTo('#content');
  }, storedName);
  expect(await page.locator('.stored .vrel-upload-file-name').innerText()).toBe(storedName);
  expect(await page.evaluate('window.ran')).toBe(undefined);
});

test('choices add up, and go with their last file', async () => {
  const { tile, choose, names } = await openTile({ multiple: 1 });
  await choose(text('a'), text('b'));
  await choose(text('c'), text('d'));
  // The latest choice stands first, while the files within a choice keep their order.
  expect(await names()).toEqual(['c', 'd', 'a', 'b']);
  const kept = tile.locator('input[data-file-input]');
  expect(await kept.count()).toBe(2);
  await tile.getByText('a', { exact: true }).click();
  // The inputs are in the opposite order to the names: the first one belongs to a and b. Removing
  // a marks position 0, and removing b as well takes the whole input away.
  expect(await kept.first().getAttribute('data-deleted-files')).toBe('[0]');
  await tile.getByRole('button', { name: 'Remove: b' }).press('Enter');
  expect([await names(), await kept.count()]).toEqual([['c', 'd'], 1]);
});

test('where one file is wanted, a new one takes the place of the chosen and of the stored one', async () => {
  const { page, tile, choose, names } = await openTile({ 'data-vrel-accept': 'text/plain' });
  await page.evaluate(() => $('.tried').append(vrel.firebase.helpers.getFileInformation('old.pdf', true)));
  // A refused file must not push out the stored one. Only an accepted file does that, as the next
  // choice shows.
  await choose(small('refused'));
  expect(await names()).toEqual(['old.pdf']);
  await choose(text('a'));
  expect(await names()).toEqual(['a']);
  await choose(text('b'));
  expect([await names(), await tile.locator('input[data-file-input]').count()]).toEqual([['b'], 1]);
});

declare let told: unknown[];

/** Uploads as forms do, and notes what the form is told. */
const upload = (page: Page) =>
  page.evaluate(() => {
    // Without a declaration in the page this becomes a global there, which the later calls read.
    // Setting it anew also drops the reports of an earlier upload.
    told = [];
    const tell = (what: string) => (value?: unknown) => told.push([what, value]);
    const file = new File(['x'.repeat(600_000)], 'plan.pdf');
    const { upload } = vrel.firebase.files();
    upload(file, 'file', tell('stored'), 'uploads', '.pdf', '', tell('failed'), tell('progress'), true);
  });

test('an upload tells its progress; without a connection it fails once, and may still arrive', async () => {
  const { page, platform } = await openPlainPage({ hasOwnClock: true });
  await upload(page);
  await expect.poll(() => page.evaluate(() => told)).toContainEqual(['stored', expect.stringContaining('plan_pdf')]);
  // The first part of an upload is 256 KiB: 262,144 of 600,000 bytes are 43.69 percent. The file
  // is large enough to need more than one part.
  expect(await page.evaluate(() => told)).toContainEqual(['progress', 43.69]);
  expect(platform.storage.names().join()).toMatch(/uploads\/\w{40}-Z-plan_pdf\.pdf/);

  let goOn = (): void => {};
  const held = new Promise<void>((resolve) => {
    goOn = resolve;
  });
  await page.route('**/kesto-ping*', (route) => route.abort());
  await page.route('**/*upload_id=*', async (route) => {
    // Lets the first part through, whose offset is 0, and holds the later ones. The upload thus
    // stops at 43.69 percent, neither finished nor refused.
    if (Number(route.request().headers()['x-goog-upload-offset']) > 0) await held;
    await route.continue();
  });
  await upload(page);
  await expect.poll(() => page.evaluate(() => told)).toContainEqual(['progress', 43.69]);
  // Moves the page's clock far enough for the upload to be given up, while the pings fail too.
  await page.clock.runFor(12_000);
  await expect.poll(() => page.evaluate(() => told.slice(-1))).toEqual([['failed', undefined]]);
  goOn();
  // The held part still arrives after the failure was told, and the success must be reported on
  // top of it.
  await expect.poll(() => page.evaluate(() => told.slice(-1))).toEqual([['stored', expect.any(String)]]);
});
