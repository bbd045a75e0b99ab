import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { HOSTILE } from '../../../../journeys/support/hostile-customer';
import customers from '../../../../platform/demo/harbour-kitchen/customers.json';
import * as userAgent from '../../../files/on-demand/user-agent';
import { IP_LOOKUP } from '../../../pure/deployment';

declare let localCache: Record<string, any>;

const [mira] = Object.values<any>(customers).map(({ profile, origin }) => ({ ...profile, ...origin }));
const eve = { ...HOSTILE.profile, ...HOSTILE.origin };
const display = (info: object, order = {}, onHelpClick?: unknown) =>
  vrel.rules.display({ USER_INFO: JSON.stringify(info), ...order }, onHelpClick);
const rows = (block: JQuery) =>
  Object.fromEntries(
    block
      .find('.kesto-rules-label')
      .get()
      .map((title) => [title.textContent, title.nextSibling?.textContent]),
  );
const texts = (found: JQuery) => found.get().map((element) => element.textContent?.trim());

beforeEach(() => {
  Object.assign(window, { 'user-agent': userAgent, $KESTO_REGISTER_STATION_RULE_DISPLAY: {} });
  vi.spyOn(vrel, 'require').mockImplementation((_name, loaded: any) => loaded());
  const place = { name: { en: 'Place' }, type: 'select', values: { w: { en: 'Window' } } };
  const diet = { name: 'Diet', type: 'list', values: { a: { en: 'Vegan' }, b: { en: 'No nuts' } }, delimiter: ';' };
  localCache.crm_custom_fields = {
    1: { field_id: 'table_wish', field_data: JSON.stringify(place) },
    2: { field_id: 'diet', field_data: JSON.stringify(diet) },
  };
});

test('staff read who ordered, and from where', () => {
  const block = display(
    { fb_uid: 'abcdefghijklmnop', ...mira, diet: 'a;b;c', COUNTRY: 'DE' },
    { COUNTRY: 'CH', PLAYER_ID: 'a1' },
  );
  expect(texts(block.find('strong'))).toEqual(['Push-Notifications', 'General']);
  expect(Object.entries(rows(block))).toEqual([
    ['Customer No.', 'ABCDEFGHIJKL'],
    ['First and last name', 'Mira Keller'],
    ['E-Mail Address', 'mira.keller@example.com'],
    ['Address', 'Seeweg 4'],
    ['City', 'Zürich'],
    ['ZIP Code', '8001'],
    ['Country', 'Switzerland'],
    ['Phone number', '+41 76 555 01 02'],
    ['Place', 'Window'],
    ['Diet', 'Vegan, No nuts, c'],
    ['Language', 'English'],
    ['Timezone', 'Europe/Zurich'],
    ['IP-Address', '192.0.2.7'],
    ['Device', 'Google  Pixel 8'],
  ]);
  const hidden = () => block.find('.entry[hidden]').length;
  expect(hidden()).toBe(3);
  block.find('.kesto-btn').trigger('click');
  expect(hidden()).toBe(0);
});

test.each<[string, object, string, string]>([
  ['a named source', { type: 'select', values: 'countries' }, 'CH', 'Switzerland'],
  ['choices with values of their own', { type: 'select', values: [{ value: 'q', title: 'Quiet' }] }, 'q', 'Quiet'],
  ['choices that are gone', { type: 'select', values: 'gone' }, 'q', 'q'],
  ['several lines', { type: 'textarea' }, 'No nuts<br>Fish', 'No nuts\nFish'],
  ['one line', { type: 'text' }, 'a<br>b', 'a<br>b'],
  ['a switch', { type: 'boolean' }, '1', 'Yes'],
  ['a switch that was a text before', { type: 'boolean' }, 'Peanuts', 'Peanuts'],
])('a profile field with %s reads as in its form', (_what, column, stored, shown) => {
  localCache.crm_custom_fields = { 1: { field_id: 'own', field_data: { name: 'Own', ...column } } };
  expect(rows(display({ own: stored }))).toMatchObject({ Own: shown });
});

test('a guest of the house has a room, and needs no help', () => {
  const order = { seat: '12', USERNAME: 'Ana', PLAYER_ID: 'USER_PLAYER_ID' };
  const block = display({ email: 'temporaryuser.x@example.com' }, order, true);
  expect(rows(block)).toEqual({ Name: 'Ana', Room: '12', 'First and last name': 'Ana' });
  expect(texts(block.find('strong, .kesto-btn'))).toEqual(['Checked-In', 'General', 'More']);
});

test('whatever a guest wrote shows as it was written, and runs nowhere', () => {
  IP_LOOKUP.page = 'https://lookup.example/?key=1';
  onTestFinished(() => void Object.assign(IP_LOOKUP, { page: '' }));
  const block = display({ ...eve, city: { toString: 1 }, RULEDATA: 'x' }, { seat: '<b>1</b>', PLAYER_ID: 'a1' });
  expect(texts(block.find('strong'))).toEqual(['Push-Notifications', 'Checked-In', 'General']);
  block.find('.kesto-btn').trigger('click');
  expect(rows(block)).toMatchObject({
    Room: '<b>1</b>',
    'First and last name': eve.displayName,
    Address: eve.address,
    City: '{"toString":1}',
    Place: '__proto__',
    Language: '',
    'IP-Address': eve.IP_ORIGIN,
    Device: 'Computer',
  });
  expect(block.find('b, script, svg, [onerror], [onmouseover]')).toHaveLength(0);
  expect(block.find('.kesto-rules-value a').attr('href')).toBe('https://lookup.example/?key=1&ip=%22%3E%3Cb%3E1');
});

test('plug-ins draw the values that they know, harmlessly; other rules are named', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  for (const name of ['table', 'cash']) kesto_register_order_rule(name, false, 'pay', '', '', 'ion-cash', () => {});
  const element = $('<button>');
  kesto_register_station_rule_display('broken', (value) => value.no.such.thing);
  kesto_register_station_rule_display('table', (value, _info, _order, _block, newHeading, newRow) => {
    newHeading(`<u style="left: 0">Table</u> ${value}`, value).addClass('kesto-rules-place');
    newRow(value, element, true);
  });
  kesto_register_station_rule_display('contact', ({ name }, _info, _order, _block, newHeading) =>
    newHeading(`${name}`, ''),
  );
  const RULEDATA = { contact: { name: { toString: 0 } }, cash: true, unknown: true };
  const block = display({ broken: 1, table: eve.displayName, RULEDATA });
  expect(texts(block.find('strong, .button-dark'))).toEqual(['Table', 'General', 'More', '{"toString":0}', 'Pay']);
  expect(['u:not([style])', '[onerror]', '.kesto-rules-framed'].map((found) => block.find(found).length)).toEqual([
    1, 0, 1,
  ]);
  expect(block[0].contains(element[0])).toBe(true);
});

test('More shows the whole record and hides it again; Help asks whom the station names', () => {
  const help = vi.fn();
  const block = display({ fb_uid: 'abcdefghijklmnop' }, {}, help);
  block.find('.kesto-btn').trigger('click');
  expect(texts(block.find('.text-left > pre'))).toEqual([
    'User-ID: abcdefghijklmnop',
    '{\n  "fb_uid": "abcdefghijklmnop"\n}',
  ]);
  expect(help.mock.calls).toEqual([[]]);
  block.find('.button-dark').trigger('click');
  expect(block.find('pre')).toHaveLength(0);
});
