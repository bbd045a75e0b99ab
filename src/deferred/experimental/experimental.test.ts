import { generateKeyPairSync, pbkdf2Sync, sign } from 'node:crypto';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const CODE = 'test.1234';
const accessCode = {
  salt: 'salt',
  iterations: 10,
  digest: pbkdf2Sync(CODE, 'salt', 10, 32, 'sha256').toString('base64'),
};
const newKeys = () => generateKeyPairSync('ec', { namedCurve: 'P-256' });
const site = newKeys();
const publicKey = site.publicKey.export({ type: 'spki', format: 'der' }).toString('base64');
const { log, warn } = console;

const setUp = (experimental?: object) => Object.assign(globalThis, { $ADDRESSES: { ...$ADDRESSES, experimental } });
const top = () => $('.vrelModal').last();
const press = (text: string) =>
  top()
    .find('[role="button"]')
    .filter((_index, button) => $(button).text().includes(text))
    .trigger('click');

/** Opens a tool on a device where the code was entered before. */
function choose(tool: string): void {
  vrel.storage.set('localUser.exp_pwd', 1);
  vrel.beta();
  press('Continue');
  press(tool);
}

beforeEach(() => void setUp({ accessCode, publicKey }));

afterEach(() => {
  Object.assign(console, { log, warn });
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  vrel.modal.closeAll();
  localStorage.clear();
});

test('without an access code there is no such mode', () => {
  setUp({ publicKey });
  vrel.beta();
  expect(top().length).toBe(0);
});

test('only the right code opens the tools; afterwards the button is enough, and the code is kept nowhere', async () => {
  for (const wrong of ['test.1235', '•••••••••']) {
    vrel.beta();
    $('#beta-pass').val(wrong);
    press('Continue');
    await expect.poll(() => $('.popup-classic').text()).toContain('Wrong Password');
    expect(vrel.storage.get('localUser.exp_pwd')).toBe('');
    vrel.modal.closeAll();
  }
  vrel.beta();
  $('#beta-pass').val(CODE);
  press('Continue');
  await expect.poll(() => top().text()).toContain('Execute a command');

  vrel.modal.closeAll();
  vrel.beta();
  expect(JSON.stringify([$('#beta-pass').val(), { ...localStorage }])).not.toContain(CODE);
  press('Continue');
  expect(top().text()).toContain('Execute a command');
});

test.each([
  ['with the key of the site, only what it has signed for this device', publicKey, ['first', 'last']],
  ['without a key, nothing', undefined, []],
])('remote coding runs, %s', async (_what, key, expected) => {
  setUp({ accessCode, publicKey: key });
  const ran: string[] = [];
  vi.stubGlobal('ran', ran);
  const listen = vi.spyOn(vrel.firebase.database.prototype, 'get').mockImplementation(() => {});
  choose('Remote Coding');
  const [path, , , deliver] = listen.mock.lastCall as any;
  const signed = (data: string, at = path, { privateKey } = site) => {
    const signature = sign('sha256', Buffer.from(`${at}\n${data}`), { key: privateKey, dsaEncoding: 'ieee-p1363' });
    return { type: 'js', data, signature: signature.toString('base64') };
  };
  for (const value of [
    signed('ran.push("stored before")'),
    signed('ran.push("first"); throw Error("broken")'),
    { data: 'ran.push("unsigned")' },
    signed('ran.push("by a stranger")', path, newKeys()),
    signed('ran.push("for another device")', 'testdata/other'),
    signed('ran.push("last")'),
    { ...signed('1'), data: 'ran.push("changed")' },
  ])
    deliver('', value);

  const lines = (text: string) => top().text().split(text).length - 1;
  await expect.poll(() => lines('is not run')).toBe(6 - expected.length);
  expect([ran, lines('error in retrieving remote code: Error: broken')]).toEqual([expected, key ? 1 : 0]);
});

test('the console shows members and lists as text, and ends where an object holds itself', () => {
  vi.spyOn(vrel.firebase.database.prototype, 'get').mockImplementation(() => {});
  choose('Remote Coding');
  const order: any = { dishes: ['<b>Soup</b>', null] };
  order.self = order;
  console.log('Order:', order);
  const endless = (): object => Object.defineProperty({}, 'in', { get: endless, enumerable: true });
  console.warn(endless());
  const lines = Array.from($('.console-log-wrapper > div'), (line) => line.textContent);
  expect(lines).toEqual(['Order:dishes[0]<b>Soup</b>[1]nullself…', 'ininininin…']);
});

test.each([
  ['"<i>" + 6 * 7', '<i>42'],
  ['nowhere', 'ReferenceError: nowhere is not defined'],
])('the command %s shows what comes of it', (command, shown) => {
  choose('Execute a command');
  top().find('input').val(command);
  press('Create');
  expect($('.experimental-result').text()).toBe(command + shown);
});

test('the app takes on another identity, and then offers only the way back', () => {
  const reload = vi.fn();
  vi.stubGlobal('location', { ...location, reload });
  const kept = () => ['localUser.bundle', 'user_lang'].map((key) => vrel.storage.get(key));
  vrel.storage.set('user_lang', 'de');
  choose('Change FQDN');
  top().find('input').val('harbour');
  press('Create');
  expect(kept()).toEqual(['harbour', '']);

  vrel.modal.closeAll();
  choose('Restore FQDN');
  expect([kept(), reload.mock.calls.length]).toEqual([['', ''], 2]);
  expect(top().text()).not.toContain('Change FQDN');
});
