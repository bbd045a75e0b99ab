import { expect, test, vi } from 'vitest';
import { fileImport } from '../../../library/core/import';

test('while the script of the sales is on its way, a second order opens as well, but none twice', () => {
  const load = vi.spyOn(fileImport, 'import').mockReturnValue();
  for (const id of [1, 1, 2, '2']) vrel.orders.showOrderGroup(id);
  expect(load).toHaveBeenCalledTimes(2);
});
