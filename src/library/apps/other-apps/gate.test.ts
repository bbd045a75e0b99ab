import { expect, test } from 'vitest';
import { admit } from './gate';

const TRAP = '<img src=x onerror=run()>';
const HIDDEN = '{"en":"\\u003cimg src=x onerror=run()>"}';

whitelabel.connect = { uid: 'own', packageName: 'com.vrelhaven.own' };

const runs = (markup: unknown): boolean =>
  !!new DOMParser().parseFromString(String(markup), 'text/html').querySelector('[onerror]');

test.each<[where: string, text: string]>([
  ['in a text', TRAP],
  ['in JSON', JSON.stringify({ en: TRAP })],
  ['behind escapes', HIDDEN],
  ['in JSON whose quotes were escaped once more', `{\\"en\\":\\"${TRAP}\\"}`],
  ['in what is JSON only after the cleaning', `${HIDDEN}<embed src=x onerror=run()>`],
  ['in JSON that is drawn as it stands', JSON.stringify({ en: '<img title="x onerror=run() y">' })],
])("another app's script doesn't pass %s", (_where, text) => {
  const readings = (value: string) => [value, vrel.helpers.getText(value)];
  expect(readings(admit('own', text)).some(runs)).toBe(true);
  for (const isMember of [false, true])
    expect(readings(admit('other', { rows: [{ text }] }, isMember).rows[0].text).some(runs)).toBe(false);
});

test('what is harmless stays as it is', () => {
  const row = { id_menu: 5, name: '<b>Fish</b> &amp; chips', pic: '/a.png?w=1&h=2', opts: '{"size":2}', note: '[new]' };
  expect(admit('other', { a: [null, row] })).toEqual({ a: [null, row] });
});

test("a stranger's code block gets no script through its address or its id", () => {
  const row = { id_menu: '1" onerror="run()', otherOpts: { type: 'src', src: '//other.example/a.js' } };
  expect(admit('other', row)).toEqual({ id_menu: 0, otherOpts: '{}' });
});
