import { expect, test } from 'vitest';

test('a device keeps its id; where it gets push messages, that is their id', () => {
  const { createRandomId } = vrel.tokenizer;
  const id = createRandomId();
  expect(id).toMatch(/^\w{12}$/);
  vrel.cookie.clear();
  expect(createRandomId()).toBe(id);
  my_player_id = 'push-id';
  expect(createRandomId()).toBe('push-id');
  expect(vrel.storage.get('station.unique_id')).toBe(id);
});
