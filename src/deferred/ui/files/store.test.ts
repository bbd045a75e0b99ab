import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import { servePage } from '../../../../journeys/support/unit/hosted-page';

/** Set to hold a transfer up after its first piece. */
let hold: Promise<void> | undefined;
const service = await servePage(async ({ request }, answer) => {
  if (hold && Number(request.headers['x-goog-upload-offset']) > 0) await hold;
  answer();
});
const { helpers } = vrel.firebase;
const files = vrel.firebase.files();

let isReachable: boolean;
const [started, stopped] = [vi.spyOn(loader, 'start'), vi.spyOn(loader, 'stop')];

beforeEach(() => {
  [isReachable, hold] = [true, undefined];
  kesto_we_are_online();
  fakeServers(() => (isReachable ? [200] : undefined));
  vi.clearAllMocks();
  service.reset();
});
afterEach(() => void vi.useRealTimers());

const stored = (): string[] => service.storage.names().filter((name) => !name.startsWith('public/'));
const large = new File(['x'.repeat(600_000)], 'plan.pdf');

test('a stored file keeps the name that people know, and can be deleted by its address', async () => {
  const onProgress = vi.fn();
  const file = new File(['soup'], 'Menü <b>1</b> new.old.png', { type: 'image/png' });
  const address = await new Promise<string>((done) => {
    files.upload(file, 'file', done, 'uploads', '.png', '', null, onProgress);
  });
  expect(stored()).toEqual([expect.stringMatching(/^uploads\/\w{40}-Z-Menü_<b>1<\/b>_new_old_png\.png$/)]);
  expect(helpers.getRefFromLink(address)).toBe(stored()[0]);
  expect(helpers.getFileEnding(address)).toBe('png');
  expect(onProgress).toHaveBeenLastCalledWith(100);
  expect([started, stopped].map((spy) => spy.mock.calls.length)).toEqual([1, 1]);

  const found = await new Promise((done) => helpers.getLinkFromRef(stored()[0], done));
  expect(found).toBe(address);
  await new Promise<void>((done) => files.delete(address, done));
  expect(stored()).toEqual([]);
  await new Promise<void>((failed) => files.delete(address, null, failed));
});

test('pictures are cached by browsers; texts are stored as they are', async () => {
  const upload = (file: string, type: 'string' | '', ending?: string) =>
    new Promise<string>((done) => files.upload(file, type, done, '', ending, undefined, null, null, true));
  await upload('data:image/png;base64,AAEC', '');
  expect(stored()).toEqual([expect.stringMatching(/^images\/\w{40}-Z-undefined\.jpg$/)]);
  expect(service.storage.get(stored()[0])?.metadata).toMatchObject({
    contentType: 'image/png',
    cacheControl: 'public, max-age=604800, s-maxage=604800',
  });
  const table = await upload('<table>', 'string', '.xls');
  expect(await (await fetch(table)).text()).toBe('<table>');
  expect(started).not.toHaveBeenCalled();
});

test('without a connection a file waits on the device, if the caller agrees', async () => {
  kesto_we_are_offline();
  const [done, failed] = [vi.fn(), vi.fn()];
  files.upload(large, 'file', done, 'uploads', '.pdf', '', failed);
  expect(failed).toHaveBeenCalledTimes(1);
  files.upload(large, 'file', done, 'uploads', '.pdf', '', failed, null, false, '', true);
  await expect.poll(() => done.mock.calls).toEqual([[expect.stringMatching(/^{"offlineStoredId":"-?\d+"}$/)]]);
  const { offlineStoredId } = JSON.parse(done.mock.calls[0][0]);
  const record = await new Promise<any>((read) => kesto_get_offline_upload(offlineStoredId, null, read));
  expect(record.upload).toMatchObject({ type: 'file', fb_folder: 'uploads', file_extension: '.pdf' });
  // The device keeps no plain texts.
  files.upload('<table>', 'string', done, '', '.xls', '', failed, null, false, '', true);
  files.upload('soup', 'picture' as any, done, '', '', '', failed);
  expect(failed).toHaveBeenCalledTimes(3);
  expect(stopped).toHaveBeenCalledTimes(4);
});

/** Lets the client work while its timers are ours. */
async function until(isSo: () => boolean): Promise<void> {
  while (!isSo()) {
    vi.advanceTimersByTime(1);
    await new Promise((resolve) => setImmediate(resolve));
  }
}

/** Starts an upload that stands still after its first piece; `goOn` lets it go on. */
async function startStuck(offline: boolean) {
  vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] });
  let goOn = (): void => {};
  hold = new Promise((resolve) => {
    goOn = resolve;
  });
  const [done, failed, onProgress] = [vi.fn(), vi.fn(), vi.fn()];
  files.upload(large, 'file', done, 'uploads', '.pdf', '', failed, onProgress, false, '', offline);
  await until(() => onProgress.mock.lastCall?.[0] === 43.69);
  vi.advanceTimersByTime(5000);
  return { done, failed, goOn };
}

test('an upload that stands still fails once the platform is gone, and is welcome when it arrives after all', async () => {
  const { done, failed, goOn } = await startStuck(false);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(failed).not.toHaveBeenCalled();
  isReachable = false;
  await vi.advanceTimersByTimeAsync(5000);
  expect(failed).toHaveBeenCalledTimes(1);
  goOn();
  await until(() => done.mock.calls.length > 0);
  expect(failed).toHaveBeenCalledTimes(1);
});

test('an upload does not stand still for ever, also while the platform answers', async () => {
  const { failed, goOn } = await startStuck(false);
  await vi.advanceTimersByTimeAsync(110_000);
  expect(failed).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(15_000);
  expect(failed).toHaveBeenCalledTimes(1);
  goOn();
});

test('a file whose connection drops on the way is kept for later, and does not arrive as well', async () => {
  const { done, goOn } = await startStuck(true);
  isReachable = false;
  vi.advanceTimersByTime(5000);
  await until(() => done.mock.calls.length > 0);
  expect(done.mock.calls).toEqual([[expect.stringContaining('offlineStoredId')]]);
  goOn();
  vi.useRealTimers();
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(done).toHaveBeenCalledTimes(1);
  expect(stored()).toEqual([]);
});

test.each([
  ['uploads/a-Z-b.png', 'uploads/a-Z-b.png', 'b', 'png'],
  ['https://files.example/o/uploads%2Fa-Z-100%25.jpeg?alt=media&amp;v=1.2', 'uploads/a-Z-100%.jpeg', '100%25', 'jpeg'],
  ['https://files.example/menu.pdf', 'menu.pdf', 'https://files.example/menu.pdf', 'pdf'],
])('reads the names in %s', (address, place, name, ending) => {
  expect(helpers.getRefFromLink(address)).toBe(place);
  expect(helpers.getFileName(address)).toBe(name);
  expect(helpers.getFileEnding(address)).toBe(ending);
});
