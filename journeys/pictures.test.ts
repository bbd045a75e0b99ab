import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { Columns, Group, Values } from '../src/deferred/forms/definition';
import { accountOn } from './support/customers';
import { skipSlides, visitApp } from './support/guest';
import { openPlainPage } from './support/plain-page';
import { drag } from './support/touch';

const [RED, BLUE, CLEAR] = ['200,0,0,255', '0,0,200,255', '0,0,0,0'];
/** Red at the left, blue at the right. */
const FLAG = `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="400">
  <path d="M0 0h400v400H0z" fill="#c80000"/><path d="M400 0h400v400H400z" fill="#0000c8"/></svg>`;
const FLAG_FILE = { name: 'flag.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(FLAG) };
const FLAG_ADDRESS = `data:image/svg+xml,${encodeURIComponent(FLAG)}`;

/** A form in a dialog whose owner refuses every save, so that it stays open. */
async function openForm(columns: Columns, record: Values, groups?: Record<string, Group>) {
  const plain = await openPlainPage();
  const { page } = plain;
  const saves: Values[] = [];
  await page.exposeFunction('saved', (values: Values) => saves.push(values));
  await page.evaluate(
    ([columns, record, groups]) => new vrel.form('Dish', columns, record, groups, (window as any).saved, true).show(),
    [columns, record, groups] as const,
  );
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
  return {
    ...plain,
    press,
    uploads: () => plain.platform.storage.names().filter((name) => name.startsWith('uploads/')).length,
    async save(): Promise<Values> {
      const before = saves.length;
      await press('Save');
      await expect.poll(() => saves.length).toBe(before + 1);
      return saves[before];
    },
  };
}

/** The size of a picture, and its colours in a corner and near its left and right edge. */
const lookAt = (page: Page, address: string) =>
  page.evaluate(async (src) => {
    const picture = Object.assign(new Image(), { crossOrigin: 'anonymous', src });
    await picture.decode();
    const { width, height } = picture;
    const context = new OffscreenCanvas(width, height).getContext('2d') as OffscreenCanvasRenderingContext2D;
    context.drawImage(picture, 0, 0);
    const at = (x: number, y: number) => String(context.getImageData(x * width, y * height, 1, 1).data);
    return { width, height, corner: at(0.02, 0.02), left: at(0.1, 0.5), right: at(0.9, 0.5) };
  }, address);

async function push(box: Locator, [x, y]: [number, number]): Promise<void> {
  await box.hover(); // waits until the sheet stands still
  const { left, top } = await box.evaluate((element) => element.getBoundingClientRect().toJSON());
  await drag(box.page(), [left + 60, top + 60], [left + 60 + x, top + 60 + y]);
}

test('a crop that is changed after a refused save is uploaded again, and one that is not changed is not', async () => {
  const photo = { type: 'croppie', edit: 1, croppie_upload_original_file: 'whole' };
  const columns = { photo, whole: { type: 'hidden', edit: 1 }, name: { type: 'text', edit: 1 } };
  const groups = { general: { collection: ['photo'] }, content: { collection: ['name', 'whole'] } };
  const { page, press, save, uploads } = await openForm(columns, { photo: FLAG_ADDRESS }, groups);
  const box = page.locator('.cropper-face');
  await box.hover();
  await page.mouse.wheel(0, -100); // only scrolls past it
  expect(await save()).not.toHaveProperty('photo');

  // Dragging is no click; and a finger that goes down doesn't take the sheet along.
  await push(box, [-80, 400]);
  const first = await save();
  expect(await lookAt(page, first.photo)).toMatchObject({ width: 400, height: 400, left: RED, right: RED });

  // Nor does the crop change when the phone is turned while its tab is closed.
  await press('Content');
  await page.setViewportSize({ width: 300, height: 700 });
  await press('General');
  await expect.poll(async () => (await page.locator('.cropper-container').boundingBox())?.width).toBeLessThan(300);
  expect([await save(), uploads()]).toEqual([first, 1]);

  await push(box, [200, 0]);
  expect(await lookAt(page, (await save()).photo)).toMatchObject({ left: BLUE, right: BLUE });

  await press('Change picture');
  await page.locator('[type=file]').setInputFiles(FLAG_FILE);
  const chosen = await save();
  expect(await lookAt(page, chosen.photo)).toMatchObject({ left: RED, right: BLUE });
  expect(await lookAt(page, chosen.whole)).toMatchObject({ width: 800 });
  await press('Customize');
  await press('Custom');
  expect([(await save()).whole, uploads()]).toEqual([chosen.whole, 5]);
});

test('keys move and size a crop, and another column follows its box', async () => {
  const columns = { photo: { type: 'croppie', edit: 1, onCroppie: 'box' }, box: { type: 'hidden', edit: 1 } };
  const { page, save } = await openForm(columns, { photo: FLAG_ADDRESS });
  await page.getByRole('application', { name: 'Crop area' }).focus();
  for (const key of [...Array(5).fill('Shift+ArrowLeft'), ...Array(15).fill('ArrowRight')])
    await page.keyboard.press(key);
  const { photo, box } = await save();
  expect(await lookAt(page, photo)).toMatchObject({ left: BLUE, right: BLUE });
  expect(JSON.parse(box)).toEqual({ w: 100, h: 100 });
});

test('pictures that cannot be loaded stay as they are stored; of a chosen one the form says so, and does not save over it', async () => {
  const record = { photo: '/gone.png', poster: '/lost.png' };
  const columns = { photo: { type: 'croppie', edit: 1, required: 1 }, poster: { type: 'edit_pic', edit: 1 } };
  const { page, press, save, uploads } = await openForm(columns, record);
  await page.getByText('Click here to upload').waitFor();
  await page.locator('[data-col=photo] .vrel-form-label').click();
  expect(await save()).toEqual(record);

  const photo = { name: 'photo.heic', mimeType: 'image/heic', buffer: Buffer.from('soup') };
  const told = page.locator('.kesto-toaster').getByText('This type of file is not allowed: photo.heic');
  await page.locator('[type=file]').setInputFiles(photo);
  await told.waitFor();
  await press('Save');
  const below = page.locator('[data-col=photo] .vrel-form-error');
  await below.getByText('photo.heic').waitFor();
  await page.locator('[type=file]').setInputFiles(photo);
  await press('Save'); // before it is known
  await below.getByText('photo.heic').waitFor();
  expect([await save(), uploads()]).toEqual([record, 0]);
});

test('an export shows a ring before it stops the page; one that fails keeps an untouched picture', async () => {
  const { page, save } = await openForm({ poster: { type: 'edit_pic', edit: 1 } }, { poster: FLAG_ADDRESS });
  await page.locator('.main-image').waitFor();
  await page.evaluate(() => {
    const { toDataURL } = HTMLCanvasElement.prototype;
    let wasPainted = false;
    const watch = () => {
      wasPainted = $('.image-editor .kesto-is-waiting').length > 0;
      if (!wasPainted) requestAnimationFrame(watch);
    };
    watch();
    HTMLCanvasElement.prototype.toDataURL = () => {
      HTMLCanvasElement.prototype.toDataURL = toDataURL;
      document.title = wasPainted ? 'ring' : 'frozen';
      return 'data:,';
    };
  });
  expect([await save(), await page.title()]).toEqual([{ poster: FLAG_ADDRESS }, 'ring']);
});

test('a picture is adjusted, mirrored and cut round, and each change is saved', async () => {
  const columns = { poster: { type: 'edit_pic', edit: 1 } };
  const { page, press, save, uploads } = await openForm(columns, { poster: FLAG_ADDRESS });
  const saved = async () => lookAt(page, (await save()).poster);
  const shown = async () => lookAt(page, await page.locator('.main-image').evaluate((it: any) => it.toDataURL()));
  await page.locator('.main-image').waitFor();
  expect(await saved()).toMatchObject({ width: 800, height: 400, left: RED });

  await page.getByLabel('Brightness').fill('40');
  await page.getByLabel('Brightness').fill('20');
  const [left, right] = ['251,51,51,255', '51,51,251,255'];
  await expect.poll(shown).toMatchObject({ left });
  expect((await shown()).width).toBeLessThan(400);
  await press('Effects');
  await press('Sin City');
  expect((await saved()).left).toBe('0,0,0,255');
  await press('No effect');
  expect(await saved()).toMatchObject({ width: 800, left, right });

  await press('Crop');
  await page.locator('.cropper-face').waitFor();
  await press('Circle');
  await press('Flip left and right');
  const round = { width: 400, height: 400, corner: CLEAR, left: right, right: left };
  expect(await saved()).toEqual(round);
  await press('Settings');
  await press('Confirm');
  expect([await saved(), await page.getByLabel('Brightness').inputValue()]).toEqual([round, '0']);

  await press('Crop');
  await press('Undo crop');
  await press('Settings');
  expect(await saved()).toMatchObject({ width: 800, left, right });
  await save();
  expect(uploads()).toBe(6);
});

test('a photo that is too large for the canvases of a phone is edited in a size that they hold', async () => {
  const { page } = await openPlainPage();
  const flag = FLAG.replace('width="800" height="400"', 'width="8000" height="4000" viewBox="0 0 800 400"');
  await page.evaluate(
    (source) => {
      const brush: any = CanvasRenderingContext2D.prototype;
      for (const name of ['drawImage', 'fillRect']) {
        const draw = brush[name];
        // Beyond that such phones draw nothing, and say nothing.
        brush[name] = function (...what: unknown[]) {
          if (this.canvas.width * this.canvas.height <= 4096 ** 2) draw.apply(this, what);
        };
      }
      vrel.plugins.imageEditor.init(source).appendTo(document.body);
    },
    `data:image/svg+xml,${encodeURIComponent(flag)}`,
  );
  await page.locator('.main-image').waitFor();
  const result = await page.evaluate(() => vrel.plugins.imageEditor.getResult());
  expect(await lookAt(page, result)).toMatchObject({ width: 5792, height: 2896, left: RED, right: BLUE });
});

test('the croppers of plug-ins give what they frame, and leave nothing behind', async () => {
  const { page } = await openPlainPage();
  const browser = await page.context().newCDPSession(page);
  const traces = async () => {
    const { result } = await browser.send('Runtime.evaluate', { expression: 'document' });
    const { listeners } = await browser.send('DOMDebugger.getEventListeners', { objectId: result.objectId as string });
    return [listeners.length, await page.locator('body > img').count()];
  };
  const before = await traces();
  await page.evaluate((source) => {
    const { cropper, frameCropper, imageEditor } = vrel.plugins;
    const tools = [
      cropper.ele('', 300, 200, 600, 600, source),
      frameCropper.ele('circle', 300, 200, 120, 120, source, '', {}),
      imageEditor.init(source, { cropWidth: '100', cropHeight: 200 }),
    ];
    vrel.ele.div('tools', tools).appendTo(document.body);
    imageEditor.changeTab('resize');
  }, FLAG_ADDRESS);
  await expect.poll(() => page.locator('.cropper-face').count()).toBe(3);
  const results = await page.evaluate(() => {
    const { cropper, frameCropper, imageEditor } = vrel.plugins;
    const pictures: string[] = [];
    cropper.getResult($('.tools'), (picture) => pictures.push(picture));
    frameCropper.getResult($('.with-frame'), (picture) => pictures.push(picture));
    pictures.push(imageEditor.getResult());
    $('.tools').remove();
    return pictures;
  });
  expect(await Promise.all(results.map((result) => lookAt(page, result)))).toMatchObject([
    { width: 640, height: 320, left: RED, right: BLUE },
    { width: 120, height: 120, corner: CLEAR, left: RED, right: BLUE },
    { width: 200, height: 400 },
  ]);
  expect(await traces()).toEqual(before);
});

test('a customer chooses a photo for the profile, and cuts it anew', async () => {
  const { page, failures } = await visitApp({ before: skipSlides });
  await accountOn(page).signIn();
  const photo = page.locator('[data-designer=photo_container] > img');
  const edit = () => page.getByRole('button', { name: 'Edit Profile Photo' }).click();
  const saved = async () => {
    const old = await photo.getAttribute('src');
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.poll(() => photo.getAttribute('src')).not.toBe(old);
    return lookAt(page, (await photo.getAttribute('src')) as string);
  };
  await edit();
  await page.locator('[type=file]').setInputFiles(FLAG_FILE);
  expect(await saved()).toMatchObject({ width: 320, height: 320, left: RED, right: BLUE });

  await edit();
  await push(page.locator('.cropper-face'), [-60, 0]);
  expect(await saved()).toMatchObject({ width: 256, left: RED });
  expect(failures).toEqual([]);
});

test('a finger moves a zoomed picture, and takes away one that is not', async () => {
  const { page } = await openPlainPage();
  await page.evaluate((picture) => {
    app.plugins = { installed: ['imgZoom'] };
    global_settings.enable_imgZoom = 1;
    vrel.modal.templates.imgZoom(picture);
  }, FLAG_ADDRESS);
  const picture = page.locator('.vrel-img-zoom img');
  await page.mouse.move(200, 300);
  await page.waitForTimeout(1000); // a fresh dialog doesn't follow the finger yet
  const zoom = async (wheel: number) => {
    await page.keyboard.down('Control');
    await page.mouse.wheel(0, wheel);
    await page.keyboard.up('Control');
    await page.waitForTimeout(300);
  };
  const top = async () => (await picture.boundingBox())?.y ?? 0;

  await zoom(-100);
  const before = await top();
  await drag(page, [200, 300], [200, 700]);
  expect(await top()).toBeCloseTo(before + 400, 0);
  await drag(page, [200, 700], [200, 300]);
  await zoom(200);
  await zoom(200);
  await drag(page, [200, 300], [200, 700]);
  await expect.poll(() => picture.count()).toBe(0);
});
