import { expect, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

globalThis.$KESTO_COLOR_PICKER_INDEX = { 0: 'rgb(1, 2, 3)', 1: '#1f7a5a' };

function colourOf(column: object, stored?: unknown) {
  const made = formOf({ tint: { type: 'color', ...column } }, { data: { tint: stored } });
  const input = made.block('tint').find('[name="pick"]');
  return { ...made, input, enter: (text: string) => input.val(text).trigger('input').trigger('change') };
}

test.each<[object, unknown, string, unknown]>([
  [{}, null, '', undefined],
  [{}, null, 'no colour', undefined],
  [{}, '#f00', '#12', 'rgb(255, 0, 0)'],
  [{}, '', 'navy', 'rgb(0, 0, 128)'],
  [{}, '', 'rgba(255,0,0,.5)', 'rgba(255, 0, 0, 0.5)'],
  [{ no_transparency: 1 }, '', 'rgba(255,0,0,.5)', 'rgb(255, 0, 0)'],
  [{ no_transparency: 1 }, 'rgba(255,0,0,.5)', '', 'rgba(255, 0, 0, 0.5)'],
  [{ no_transparency: 1 }, 'transparent', '', 'rgba(0, 0, 0, 0)'],
  [{ return_hex: 1 }, '', 'rgba(255,0,0,.5)', '#ff000080'],
  [{}, 'var(--color-picker-1)', '', 'var(--color-picker-1)'],
  [{}, 'var(--color-picker-9)', '', 'var(--color-picker-9)'],
  [{ return_hex: 1 }, '', '#010203', 'var(--color-picker-0)'],
  [{ isColorPicker: 1 }, '', '#010203', 'rgb(1, 2, 3)'],
])('%j with %j, and "%s" typed, gives %j', (column, stored, typed, tint) => {
  const { enter, values } = colourOf(column, stored);
  if (typed) enter(typed);
  expect(values()).toEqual({ tint });
});

test('the hook hears of the shown colour and of each pick; the default is null', () => {
  const keyUp = vi.fn();
  const { block, input, enter, values } = colourOf(
    { keyUp, triggerKeyUp: 1, allow_no_color: 1 },
    'var(--color-picker-1)',
  );
  block('tint').find('.empty-color').trigger('click');
  expect([values(), input.val(), block('tint').find('.disabled').length]).toEqual([{ tint: null }, '', 1]);
  enter('#f00');
  expect(keyUp.mock.calls).toEqual([['#1f7a5a'], ['rgb(255, 0, 0)', '#ff0000', '#f00']]);
  expect([values(), block('tint').find('.disabled').length]).toEqual([{ tint: 'rgb(255, 0, 0)' }, 0]);
});
