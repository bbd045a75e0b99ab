import { expect, test } from 'vitest';

test('an object that is met twice makes a cycle, wherever it stands', () => {
  const shared = {};
  const ring: Record<string, unknown> = { list: [{}] };
  expect(isCyclic(ring)).toBe(false);
  ring.list = [{ ring }];
  expect(isCyclic(ring)).toBe(true);
  expect(isCyclic({ a: shared, b: shared })).toBe(true);
  expect(isCyclic('text')).toBe(false);
});
