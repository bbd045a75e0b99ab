import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { servePage } from '../../../journeys/support/unit/hosted-page';

const service = await servePage();
const { getQrCode } = vrel.plugins.connectToMobileAppWithQrCode;

beforeEach(() => document.body.replaceChildren());

test('a screen shows a code by which a phone takes its task, and the two talk in private', async () => {
  const logged = vi.spyOn(console, 'log');
  const drawn = vi.spyOn(vrel.plugins.qrcode, 'create');
  const [onData, pay] = [vi.fn(), vi.fn()];
  kesto_register_function('cards', 'pay', pay);
  vrel.app.makeReady();
  const send = getQrCode('cards', 'pay', onData);
  await expect.poll(() => $('.vrelModal svg path').length).toBe(1);

  login.scan(String(drawn.mock.calls[0][0]));
  await expect.poll(() => pay.mock.calls.length).toBe(1);
  const [{ ref }] = pay.mock.calls[0];
  send({ amount: 5 });
  await expect.poll(() => service.database.read(`${ref}/amount`)).toBe(5);
  for (const data of ['retry', 'cancel', 'paid']) service.database.write(`${ref}/data`, data);
  await expect.poll(() => onData.mock.calls).toEqual([['paid']]);
  expect(logged.mock.calls.join()).not.toContain(ref);
});

test("a database that doesn't answer ends the wait, and brings no code later", () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const update = vi.spyOn(vrel.firebase.database.prototype, 'update').mockReturnValue(undefined);
  getQrCode('cards', 'pay', () => {});
  vi.advanceTimersByTime(15_000);
  (update.mock.calls[0][2] as () => void)();
  expect([loader.isShown(), $('.popup-classic').length, $('.vrelModal').length]).toEqual([false, 1, 0]);
});
