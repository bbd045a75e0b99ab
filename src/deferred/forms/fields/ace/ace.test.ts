import { expect, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

// The editor's script never comes here: the plain area stands in.
vi.spyOn(vrel, 'require').mockImplementation(() => {});

function fieldOf(code: unknown, language?: string) {
  const { block, values } = formOf({ code: { type: 'ace', language } }, { data: { code } });
  block('code').find('.kesto-btn').trigger('click');
  const area = $('.vrelModal textarea');
  const save = (text = String(area.val())): void => {
    area.val(text);
    $('.vrelModal .button-green').trigger('click');
  };
  return { area, save, shown: () => block('code').find('pre').text(), value: () => values()?.code };
}

test.each([
  [undefined, undefined, '{}', '{}'],
  ['{ "a": [] }', undefined, '{"a":[]}', '{\n\t"a": []\n}'],
  [{ a: 1 }, 'json', '{"a":1}', '{\n\t"a": 1\n}'],
  ['{broken', undefined, '{broken', '{broken'],
  ['42', undefined, '42', '42'],
  ['<b>{ }</b>', 'html', '<b>{ }</b>', '<b>{ }</b>'],
])('%j in %s is shown and kept as %j while nobody changes it', (stored, language, kept, edited) => {
  const { area, save, shown, value } = fieldOf(stored, language);
  expect(area.val()).toBe(edited);
  save();
  expect([shown(), value()]).toEqual([kept, kept]);
});

test('unfinished JSON changes nothing, and the editor stays and says why', () => {
  const { save, value } = fieldOf('[1]');
  save('[1, ');
  expect([value(), $('.vrelModal [role="alert"]').text()]).toEqual(['[1]', 'This is not valid JSON.']);
  save('[1, 2]');
  expect([value(), $('.vrelModal[aria-hidden="false"]').length]).toEqual(['[1,2]', 0]);
});
