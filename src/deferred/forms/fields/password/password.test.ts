import { expect, test } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

test.each([
  [{}, {}, ' stored '],
  [{ encrypt: 1 }, {}, ''],
  [{ encrypt: 1 }, { keep_passwords: true }, ' stored '],
])('%j in a form with %j holds and gives back %j', (column, options, value) => {
  const { block, values } = formOf({ a: { type: 'password', ...column } }, { ...options, data: { a: ' stored ' } });
  expect([block('a').find('[type="password"]').prop('defaultValue'), values()]).toEqual([value, { a: value }]);
});
