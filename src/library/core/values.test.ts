import { expect, test } from 'vitest';

const { asText, isset, notNull, json, array, split, createDeepObject, hashCode } = vrel.helpers;

test.each<[call: string, got: unknown, expected: unknown]>([
  ['isset(0)', isset(0), true],
  ['isset("")', isset(''), false],
  ['isset(undefined)', isset(undefined), false],
  ['isset(null)', isset(null), true],
  ['isset(null, notNull)', isset(null, true), false],
  ['isset(false)', isset(false), true],
  ['isset(false, true, notFalse)', isset(false, true, true), false],
  ['notNull(null)', notNull(null), ''],
  ['notNull(false)', notNull(false), false],
  ['hashCode("")', hashCode(''), '0'],
  ['hashCode("abc")', hashCode('abc'), '96354'],
  ['hashCode of a file name', hashCode('menu.pdf'), '-604903453'],
  ['asText(5)', asText(5), '5'],
  ['asText of a list', asText(['a', 1]), 'a,1'],
  ['asText of records that forbid it', asText([{ toString: 0 }, { valueOf: 0 }]), '[{"toString":0},{"valueOf":0}]'],
  ['asText of what is nested too deeply', asText(JSON.parse('['.repeat(1e5) + ']'.repeat(1e5))), ''],
  ['parse a list', json.parse('[1]'), [1]],
  ['parse a number', json.parse('5'), {}],
  ['parse a number with slashes', json.parse('5', true), 5],
  ['parse escaped text', json.parse('{\\"a\\":1}', true), { a: 1 }],
  ['parse nonsense for a list', json.parse('{', false, true), []],
  ['split nothing', split(null, ','), ''],
  ['split nothing for a list', split(undefined, ',', true), []],
  ['split a number', split(0, ','), ['0']],
  ['parseFloat("")', vrel.helpers.parseFloat(''), 0],
  ['parseFloat("1.5 kg")', vrel.helpers.parseFloat('1.5 kg'), 1.5],
  ['loose membership', array.contains([5], '5', false, true), true],
  ['exact membership', array.contains([5], '5'), false],
  ['part of an element', array.contains(['order_rules'], 'rules', true), true],
  ['index in no list', array.getIndexByValue(null, 1), 0],
  ['remove by value', array.removeByValue([1, 2, 1], 1), [2, 1]],
  ['remove what is not there', array.removeByValue([1], 3), [1]],
  ['contains a word', contains('fish and chips', 'chips', true), true],
  ['contains part of a word', contains('fish and chips', 'chip', true), false],
  ['contains in any case', contains('Soup', 'sOUP', false, true), true],
  ['contains in null', contains(null, 'a'), false],
])('%s', (_call, got, expected) => expect(got).toEqual(expected));

test('address parameters: without a value they are true, and those of an open view win', () => {
  history.replaceState(null, '', '/?station&bg=&name=Caf%C3%A9+1&name=2');
  expect(['station', 'bg', 'name', 'lang', 'constructor'].map(getUrlParameter)).toEqual([
    true,
    true,
    'Café 1',
    undefined,
    undefined,
  ]);
  globalThis.$PARAMETERS = { name: 'view', bg: 0 };
  expect(['name', 'bg'].map(getUrlParameter)).toEqual(['view', true]);
});

test('a deep object is built in place, and never on what all objects share', () => {
  const root = { a: [1], b: { kept: 1 } };
  createDeepObject(root, ['a', 'x']).y = 1;
  createDeepObject(root, ['b']).z = 2;
  createDeepObject(root, ['__proto__', 'polluted']);
  expect(root).toEqual({ a: { x: { y: 1 } }, b: { kept: 1, z: 2 }, polluted: {} });
  expect({}).not.toHaveProperty('polluted');
});
