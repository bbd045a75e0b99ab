import { expect, test } from 'vitest';
import { drawn, formOf } from '../../../../journeys/support/unit/forms';
import type { Column } from '../definition';

const CHOICES = { a: { label: 'A' }, b: { label: 'B' }, c: { label: 'C' } };

test.each<[Column, stored: string, pressed: string, left: string]>([
  [{ type: 'values', values: drawn({ x: {} }) }, '[{"x":"1"},{"x":"2"}]', '.values-deletor', '[{"x":"2"}]'],
  [
    { type: 'rows', values: { one: { data: { x: { type: 'text' } } } } },
    '[{"x":"1"},{"x":"2"}]',
    '.rule-trasher',
    '[{"x":"2"}]',
  ],
  [{ type: 'grid', grid_show_only_selected: 1, values: CHOICES }, 'a,b', '.grid-selectable .grid-entry', 'b'],
  [{ type: 'upload', multiple: 1 }, '["x/a.pdf","x/b.pdf"]', '.closer', '["x/b.pdf"]'],
  [{ type: 'frontend_search', selectable: 'unlimited' }, '3,4', '.selection-entry', '4'],
])('a double click in %j takes out one entry, and not the next as well', (column, a, pressed, left) => {
  const { block, values } = formOf({ a: column }, { data: { a } });
  for (const detail of [1, 2])
    block('a')
      .find(pressed)[0]
      .dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail }));
  expect(values()).toEqual({ a: left });
});
