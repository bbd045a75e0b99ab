import { beforeEach, expect, test } from 'vitest';

declare let localCache: Record<string, any>;

const write = (table: object, entity = 'articles') => vrel.vue.write_entity({ a: table }, 'localCache', entity, 'a');

beforeEach(() => {
  globalThis.localCache = { design: {}, publicKeys: {} };
});

test('rows keep their identity, and what the reply lacks goes', () => {
  write({ 1: { name: 'Soup', price: 9, tags: ['a', 'b'] }, 2: { name: 'Stew' } });
  const soup = localCache.articles[1];
  write({ 1: { name: 'Soup', price: 8 }, 3: { name: 'Roll' }, 4: null });
  expect(localCache.articles[1]).toBe(soup);
  expect(localCache.articles).toEqual({ 1: { name: 'Soup', price: 8, tags: ['a', 'b'] }, 3: { name: 'Roll' } });
});

test('lists are replaced whole, and a value may change its kind', () => {
  const table = { list: ['a', 'b'], text: 'x', row: { a: 1 } };
  write(table);
  const { list } = localCache.articles;
  write({ list: ['c'], text: { b: 1 }, row: 'y' });
  expect(localCache.articles).toEqual({ list: ['c'], text: { b: 1 }, row: 'y' });
  expect(localCache.articles.list).toBe(list);
});

test('no reply reaches what all objects share', () => {
  write(JSON.parse('{"__proto__": {"polluted": 1}, "1": {"__proto__": {"polluted": 1}, "name": "Soup"}}'));
  write(JSON.parse('{"1": {"constructor": {"polluted": 1}, "name": "Soup"}}'));
  expect({}).not.toHaveProperty('polluted');
  expect(Object.keys(localCache.articles)).toEqual(['1']);
});
