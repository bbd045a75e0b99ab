import { beforeEach, expect, test, vi } from 'vitest';
import { servePage } from '../../../journeys/support/unit/hosted-page';

const service = await servePage();
const pay = vi.fn();
const PREFIX = 'VQC//KestoConnectionEstablisher//';
const PATH = 'testdata/a/b/c';

beforeEach(() => {
  service.reset();
  pay.mockClear();
  kesto_register_function('cards', 'pay', pay);
});

const isBusy = () => $('.kesto-loader').length > 0;
async function scan(code: string): Promise<void> {
  vrel.plugins.connectToMobileAppWithQrCode.readQrCode(code);
  await expect.poll(isBusy).toBe(false);
}

test('a pairing code runs the function that waits at its path, once', async () => {
  service.database.write(PATH, { cb1: 'cards', cb2: 'pay' });
  await scan(PREFIX + PATH);
  expect(pay.mock.calls).toEqual([[{ ref: PATH }]]);
});

test.each([
  ['nothing', PATH, null],
  ['half a task', PATH, { cb1: 'cards', cb2: '' }],
  ['a function that nobody offers', PATH, { cb1: 'cards', cb2: 'constructor' }],
  ['a path that is closed', 'statistics/demo', null],
  ['no path', 'a.b#c', null],
])('%s ends quietly', async (_what, path, task) => {
  service.database.write(PATH, task);
  await scan(PREFIX + path);
  expect(pay).not.toHaveBeenCalled();
  expect($('.popup-classic')).toHaveLength(0);
});
