/*
 * Plays the use of an icon field: opening a group, scrolling, searching, choosing and clearing.
 * Both tests lean on globalThis.$KestoFormIconsResults, which the first fills through its one
 * request and the second sets by hand, so that it needs no server.
 */
import { expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../../journeys/support/unit/fake-servers';
import { formOf } from '../../../../../journeys/support/unit/forms';

const numbered = (name: string, length: number) => Array.from({ length }, (_, index) => `fa fa-${name}-${index}`);
const press = (block: JQuery, selector: string) => block.find(selector).first().trigger('click');

test('a group comes once, and is searched and shown in pages', async () => {
  vi.useFakeTimers();
  const calls = fakeServers(() => [200, { result: [...numbered('star', 20), ...numbered('arrow', 14)] }]);
  const mark = { type: 'icons', selected_groups: ['fontawesome'] };
  const { block } = formOf({ first: mark, second: mark });
  const shown = (key: string) => [
    block(key).find('.icon-div').length,
    block(key).find('.kesto-form-icons-total').text(),
  ];

  press(block('first'), '.kesto-form-icons-group');
  await vi.advanceTimersByTimeAsync(0);
  expect(shown('first')).toEqual([12, '34 Icons']);
  // The second scroll falls into the pause of the first, so one page is added: 12 icons become 24,
  // not all 34.
  block('first').find('.icons-group').trigger('scroll').trigger('scroll');
  vi.advanceTimersByTime(200);
  expect(shown('first')).toEqual([24, '34 Icons']);
  block('first').find('input').val('Arrow').trigger('keyup');
  vi.advanceTimersByTime(500);
  // Fourteen icons match, which the total says, while the grid stops at its first page of 12.
  expect([...shown('first'), block('first').find('.icon-name').first().text()]).toEqual([12, '14 Icons', 'arrow-0']);

  press(block('second'), '.kesto-form-icons-group');
  // No timer has to advance here: a group that is known is listed within the click.
  expect(shown('second')).toEqual([12, '34 Icons']);
  expect(calls.map(({ fields }) => fields.group)).toEqual(['fontawesome']);
});

test('an icon is chosen, and cleared by a tap on it or by the default', () => {
  // Put into markup as they are, these classes would end their attribute and add an image, which
  // the count of img would show.
  const odd = 'ion-star"><img src=x>';
  globalThis.$KestoFormIconsResults = { ionicons: [odd] };
  const { form, block, values } = formOf(
    { mark: { type: 'icons' } },
    { data: { mark: 'ion-heart' }, trigger_on_change: 1 },
  );
  form.onChange = vi.fn();
  expect(values()).toEqual({ mark: 'ion-heart' });
  for (const clearing of ['.value-container i', '.kesto-btn']) {
    press(block('mark'), '.kesto-form-icons-group');
    press(block('mark'), '.icon-div');
    expect([values(), block('mark').find('img').length]).toEqual([{ mark: odd }, 0]);
    press(block('mark'), clearing);
    expect(values()).toEqual({ mark: '' });
  }
  // Two rounds, each with a choice and a clearing, make four changes.
  expect(form.onChange).toHaveBeenCalledTimes(4);
});
