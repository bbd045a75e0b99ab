import { beforeEach, expect, test, vi } from 'vitest';
import { servePage } from '../../../journeys/support/unit/hosted-page';

const { database } = await servePage();
database.write('whitelabel/com_vrelhaven_bakery', { uid: 'mbDemo02' });
const { app_view } = vrel.platforms.mobile.modules;
const done: string[] = [];
const note =
  (what: string) =>
  (...values: unknown[]): undefined =>
    void done.push([what, ...values].join(' ').trim());

vi.spyOn(vrel.app.backend_user_types.auth, 'getToken').mockImplementation(note('login'));
vi.spyOn(app_view.load, 'public_view').mockImplementation(note('view'));
vi.spyOn(app_view, 'getActiveAppView').mockImplementation((_uid, _isMember, found) => found?.(61));
vi.spyOn(vrel.firebase.auth, 'logout').mockImplementation(() =>
  note('restart as')(vrel.storage.get('localUser.bundle')),
);
vi.stubGlobal('external', note('open'));
kesto_register_qrcode_unique_identifier('ticket', note('ticket'));
kesto_register_qrcode_unique_identifier('ticket-vip', () => ({ type: 'vip', description: 'Front row' }));
kesto_register_function('bottom_bar_qrcodes', 'save', ({ type, description, callback }) => {
  note('save')(type, description);
  callback();
});

beforeEach(() => {
  done.length = 0;
  localStorage.clear();
  document.body.replaceChildren();
});

test.each<[code: string, ...done: string[]]>([
  ['uqhof-eiqptg-06535725-bakery', 'save app-switcher bakery', 'restart as bakery'],
  ['app?pub=a:::1&g-a-c-h=b', 'view app?pub=a:::1&g-a-c-h=b'],
  ['https://x.example/?g-a-c-h=b&lang=de', 'view pub=b:::61'],
  ['https://x.example/?lac&h=demo&r=12&n=Ana&p=a%26b', 'login  demo Ana a&b 12'],
  ['x.example/?preview&h=demo'],
  ['https://x.example/?h=demo&lac', 'open https://x.example/?h=demo&lac', 'save link https://x.example/?h=demo&lac'],
  ['https://x.example/ticket', expect.stringMatching(/^ticket https:\/\/x.example\/ticket /)],
  ['ticket-vip', 'save vip Front row'],
  ['?lac&1234', 'login ?lac&1234'],
])('the code %s', async (code, ...expected) => {
  login.scan(code);
  await expect.poll(() => done).toEqual(expected);
});

test('only a code of an app that is there clears the device, also one that is not to be saved', async () => {
  vrel.storage.set('x-kesto-token1', 'a');
  login.scan('uqhof-eiqptg-06535725-nowhere', true);
  await expect.poll(() => $('.popup-classic').text()).toContain('not found');
  expect([done, vrel.storage.get('x-kesto-token1')]).toEqual([[], 'a']);
  login.scan('uqhof-eiqptg-06535725-bakery', true);
  await expect.poll(() => done).toEqual(['restart as bakery']);
  expect(vrel.storage.get('x-kesto-token1')).toBe('');
});

test('the scanner hands its text to whoever asks, else to the app; a browser has none', () => {
  qrCode();
  expect([$('.popup-classic').length, loader.isShown()]).toEqual([1, false]);

  const texts = ['', '', '1234'];
  const scan = (read: (result: object) => void) => read({ text: texts.shift() });
  vi.stubGlobal('cordova', { plugins: { barcodeScanner: { scan } } });
  qrCode(false, note('cancelled'));
  qrCode();
  qrCode();
  kesto_register_function('bottom_bar_qrcodes', 'getQRCodesCallback', () => note('list'));
  qrCode(false, '', 'a test');
  expect([done, loader.isShown()]).toEqual([['cancelled', 'login 1234', 'list a test'], false]);
});
