import { expect, test, vi } from 'vitest';
import { sortByDrag, stepButtons } from './sorting';

test('buttons and arrow keys move an item among its neighbours, and it keeps the focus', () => {
  vi.spyOn(vrel, 'require').mockImplementation(() => {});
  Element.prototype.scrollIntoView = vi.fn();
  const list = $('<div><i>fixed</i><p tabindex="0">a<input></p><p>b</p><p>c</p></div>').appendTo('body');
  const onDrop = vi.fn();
  sortByDrag(list, { items: 'p', onDrop });
  list.children('p').append(() => stepButtons()[0]);
  const press = (place: JQuery, key: string) => place.trigger('focus').trigger($.Event('keydown', { key }));
  const [first, last] = [list.children('p').first(), list.children('p').last()];

  last.find('[aria-label="Move up"]').trigger('focus')[0].click();
  expect([list.text(), last[0].contains(document.activeElement)]).toEqual(['fixedacb', true]);
  press(first, 'ArrowRight');
  press(first.find('input'), 'ArrowDown');
  press(first.find('[aria-label="Move up"]'), 'ArrowDown');
  press(first, 'ArrowDown');
  expect([list.text(), onDrop.mock.calls.length]).toEqual(['fixedcba', 3]);
  expect(onDrop.mock.lastCall?.[0][0]).toBe(first[0]);
});
