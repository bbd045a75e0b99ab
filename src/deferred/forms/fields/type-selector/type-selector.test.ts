import { expect, test } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

const kind = { type: 'typeSelector', types: { table: { label: { en: 'A table' } }, trip: { label: 'A trip' } } };

test.each([
  [undefined, 'None', {}],
  ['cruise', 'N/A', { kind: 'cruise' }],
  ['table', 'A table', { kind: 'table' }],
])('%s shows as %s and stays, until a tile is chosen', (stored, name, kept) => {
  const { block, values } = formOf({ kind }, { data: { kind: stored } });
  const press = (selector: string) => block('kind').find(selector).last().trigger('click');
  press('.kesto-form-typeSelector');
  expect(block('kind').find('.checked').text()).toBe(stored === 'table' ? name : '');
  press('.button-back');
  expect([block('kind').find('strong').text(), values()]).toStrictEqual([name, kept]);
  press('.kesto-form-typeSelector');
  press('.kesto-form-typeSelector-el');
  expect([block('kind').find('strong').text(), values()]).toEqual(['A trip', { kind: 'trip' }]);
});
