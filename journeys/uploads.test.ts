import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { Columns, FormOptions } from '../src/deferred/forms/definition';
import { openPlainPage } from './support/plain-page';
import { drag } from './support/touch';
import { drawn } from './support/unit/forms';

declare let saves: Record<string, string>[];

async function openForm(columns: Columns, options: FormOptions = {}) {
  const { page, platform } = await openPlainPage();
  await page.evaluate(
    ([columns, options]) => {
      saves = [];
      new vrel.form('Visit', columns, '', '', (values) => saves.push(values), false, options).show();
    },
    [drawn(columns), options] as any[],
  );
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
  const stored = () => platform.storage.names().filter((name) => name.startsWith('uploads/'));
  return { page, press, stored, saved: () => page.evaluate(() => saves) };
}

test('of two files one fails on the way: the form stays open, and nothing is stored or saved twice', async () => {
  const { page, press, stored, saved } = await openForm({
    guest: { label: 'Guest' },
    photos: { type: 'upload', multiple: 1 },
  });
  const buffer = await readFile('www/media/image/harbour.png');
  const files = ['terrace.png', 'boat.png'].map((name) => ({ name, mimeType: 'image/png', buffer }));
  await page.route(/name=.*boat/, (route) =>
    route.fulfill({ status: 403, headers: { 'access-control-allow-origin': '*' } }),
  );
  await page.getByLabel('Guest').fill('Mira');
  await page.locator('input.upload').setInputFiles(files);
  await press('Create');

  await page.getByRole('dialog').getByText('boat.png was not uploaded').waitFor();
  await press('Close');
  expect(await page.locator('[data-upload="failed"]').textContent()).toContain('boat.png');
  await expect.poll(stored).toEqual([expect.stringContaining('terrace')]);
  expect([await saved(), await page.evaluate(() => loader.isShown())]).toEqual([[], false]);

  await page.unrouteAll();
  await press('Create');
  await expect.poll(saved).toEqual([{ guest: 'Mira', photos: expect.any(String) }]);
  const addresses: string[] = JSON.parse((await saved())[0].photos);
  expect([stored().length, new Set(addresses).size]).toEqual([2, 2]);
  for (const address of addresses)
    expect(Buffer.from(await (await fetch(address)).arrayBuffer()).equals(buffer)).toBe(true);
});

/** Whether the pad has ink near a point of the screen. */
const hasInk = (page: Page, point: number[]) =>
  page.locator('#sign-canvas').evaluate((canvas: HTMLCanvasElement, [x, y]) => {
    const { left, top, width, height } = canvas.getBoundingClientRect();
    const [across, down] = [((x - left) * canvas.width) / width, ((y - top) * canvas.height) / height];
    return canvas
      .getContext('2d')
      ?.getImageData(across - 4, down - 4, 8, 8)
      .data.some(Boolean);
  }, point);

/** The pad's corner and size, once it stands still. */
async function padOf(page: Page) {
  await page.locator('#sign-canvas').click({ trial: true });
  return (await page.locator('#sign-canvas').boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
}

test('a signature stays under the finger, and whole, when the phone is turned', async () => {
  const { page, press, stored, saved } = await openForm({ consent: { type: 'signature', label: 'Sign', required: 1 } });
  await press('Create');
  await page.getByRole('alert').getByText('Required').waitFor();
  await press('Sign');
  const upright = await padOf(page);
  const isFree = () => page.evaluate(([x, y]) => document.elementFromPoint(x, y)?.matches('canvas'), low);
  const low = [upright.x + 40, upright.y + upright.height - 10];
  await expect.poll(isFree, { timeout: 2000 }).toBe(true); // the refusal would go by itself later
  await drag(page, [upright.x + 40, upright.y + 20], [upright.x + 40, upright.y + 200]);

  const phone = { width: 390, height: 844 };
  await page.setViewportSize({ width: 844, height: 390 });
  await expect.poll(async () => (await padOf(page)).width).toBeGreaterThan(upright.width + 60);
  await page.setViewportSize(phone);
  await expect.poll(() => hasInk(page, [upright.x + 40, upright.y + 195])).toBe(true); // as large as it was

  await page.setViewportSize({ width: 844, height: 390 });
  const { x, y, width, height } = await padOf(page);
  expect(width).toBeGreaterThan(upright.width + 60);
  const buttons = await page.locator('.kesto-sign-dialog .vrel-modal-footer').boundingBox();
  expect(y + height).toBeLessThanOrEqual(buttons?.y ?? 0);
  await drag(page, [x + width - 20, y + 20], [x + width - 20, y + 150]);
  const scale = height / 204; // the first stroke was longer than the pad is high now
  const places = [
    [40 * scale, 195 * scale],
    [width / 2, 100],
    [width - 20, 100],
  ];
  const inked = places.map(([across, down]) => hasInk(page, [x + across, y + down]));
  expect(await Promise.all(inked)).toEqual([true, false, true]);

  await page.setViewportSize(phone);
  const back = await padOf(page);
  await expect.poll(() => hasInk(page, [back.x + back.width - 5, back.y + 80])).toBe(true);
  await press('Confirm');
  await press('Create');
  await expect.poll(saved).toEqual([{ consent: expect.stringContaining('thumbnail') }]);
  expect(stored()).toHaveLength(1);

  // A stroke of the mouse that ends outside is a stroke.
  await press('Click here to edit the signature');
  const again = await padOf(page);
  await page.mouse.move(again.x + 50, again.y + 100);
  await page.mouse.down();
  await page.mouse.move(again.x + 80, again.y - 40, { steps: 8 });
  await page.mouse.up();
  await press('Confirm');
  expect(await page.locator('.signature-container').getAttribute('data-signed')).toBe('1');
});

test('a colour is picked in a panel that leaves with its tab, and a screenshot is stored', async () => {
  const groups = {
    design: { label: 'Design', collection: ['tint'] },
    content: { label: 'Content', collection: ['shot'] },
  };
  const html2canvas_args = { buttons: [{ title: 'Look', buttons: [] }] };
  const shot = { type: 'upload', html2canvas: 1, html2canvas_selector: '.form-head', html2canvas_args };
  const { page, press, saved } = await openForm({ tint: { type: 'color', return_hex: 1 }, shot }, { groups });
  await press('Choose a colour');
  await page.locator('.clr-gradient').waitFor();
  expect(await page.locator('input:focus').count()).toBe(0); // no screen keyboard covers it
  await page.locator('.clr-gradient').tap({ position: { x: 200, y: 30 } });
  const picked = await page.locator('[name="pick"]').inputValue();
  expect(picked).toMatch(/^#bf(\w\w)\1$/);
  await page.getByRole('button', { name: 'Content' }).dispatchEvent('click');
  expect(await page.locator('.clr-picker').isVisible()).toBe(false);

  await press('Take a screenshot');
  await press('Take a screenshot');
  await press('Choose');
  await press('Create');
  await expect.poll(saved).toEqual([{ tint: picked, shot: expect.stringMatching(/screenshot\w{8}\.png/) }]);
});
