import { beforeEach, expect, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';
import type { Column } from '../../definition';

declare let localCache: Record<string, any>;

beforeEach(() => {
  localCache = { rooms: { 3: { name: 'TERRACE <b>1</b>' }, 7: { name: 'Roof terrace' }, 9: { name: 123 } } };
});

function searchOf(column: Column, stored?: string) {
  const shown = { search_columns: ['name'], search_show_columns: ['name'], selected_show_columns: ['name'] };
  const made = formOf(
    { room: { type: 'frontend_search', search: 'rooms', ...shown, ...column } },
    { data: { room: stored } },
  );
  const find = (selector: string): JQuery => made.block('room').find(selector);
  return { ...made, find, texts: (selector: string) => Array.from(find(selector), (one) => one.textContent) };
}

test.each([
  ['te', [label('validate_X_chars')]],
  ['terr', ['TERRACE <b>1</b>', 'Roof terrace']],
  ['123', ['No results']],
])('"%s" shows %j', (text, shown) => {
  const { type, texts } = searchOf({});
  type('room', text);
  expect(texts('.vrel-search-list > *')).toEqual(shown);
});

test('stored ids stay, also without a row; one choice replaces them and closes the list', () => {
  const { type, find, texts, values } = searchOf({}, '3,44');
  expect([texts('.selection > *'), find('input').val()]).toEqual([['TERRACE <b>1</b>', '44'], '']);
  expect(values()).toEqual({ room: '3,44' });

  type('room', 'roof');
  const row = find('.search-result-row');
  find('input').trigger('change'); // as the press on the row leaves the input
  row.trigger('click');
  expect([values(), find('.vrel-search-results').length, find('input').val()]).toEqual([{ room: '7' }, 0, '']);
});

test('a stored 0 chooses nobody, unless there may be a row 0', () => {
  const collected = () => searchOf({}, '0').values();
  expect(collected()).toEqual({ room: '' });
  localCache.rooms[0] = { name: 'Cellar' };
  expect(collected()).toEqual({ room: '0' });
  localCache = {}; // the rows are still to come
  expect(collected()).toEqual({ room: '0' });
});

test('without a limit each press adds or removes, in the list and in the selection', () => {
  const { type, find, values } = searchOf({ selectable: 'unlimited' }, '7');
  type('room', 'terr');
  find('.search-result-row[data-id="3"]').trigger('click');
  expect(values()).toEqual({ room: '7,3' });
  find('.search-result-row[data-id="7"]').trigger('click');
  find('.selection > [data-id="3"]').trigger('click');
  expect([values(), find('.selected').length]).toEqual([{ room: '' }, 0]);
});

test.each([
  [{ search_scope: 'nowhere' }, 'scope not found'],
  [{ search: 'halls' }, 'object in scope not found'],
  [{ search_columns: [] }, 'no columns assigned'],
])('%j only tells the console', (column, fault) => {
  const log = vi.spyOn(console, 'log').mockImplementation(() => {});
  const { type, find } = searchOf(column);
  type('room', 'terr');
  expect([log.mock.lastCall, find('.vrel-search-results').length]).toEqual([[`frontend_search failed - ${fault}`], 0]);
});

test('a search of the servers leaves the work to its hook, and collects its text', () => {
  const keyUp = vi.fn();
  const { type, values } = formOf({ find: { type: 'backend_search', keyUp } });
  type('find', 'soup');
  expect([keyUp.mock.lastCall?.[0], values()]).toEqual(['soup', { find: 'soup' }]);
});
