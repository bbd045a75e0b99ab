import { expect, test } from 'vitest';

test('records are merged into a global member by member, lists place by place', () => {
  const global = kesto_get_global_variable('GC-DATA');
  kesto_register_global_variable('GC-DATA', { a: { b: 1 }, list: [{ x: 1 }, 2, 3], text: 'old' });
  kesto_register_global_variable('GC-DATA', { a: { c: 2, d: undefined }, list: [{ y: 1 }], text: null });
  expect(global).toEqual({ a: { b: 1, c: 2 }, list: [{ x: 1, y: 1 }, 2, 3], text: null });
  kesto_reset_global_variable('GC-DATA');
  expect(window.$KESTO_GLOBALS).toEqual({});
});

test('a merged reply cannot reach what all objects share', () => {
  const reply = JSON.parse('{"__proto__":{"polluted":1},"constructor":{"prototype":{"polluted":1}}}');
  kesto_register_global_variable('GC-DATA', reply);
  kesto_register_variable('__proto__', 'polluted', 1);
  expect({}).not.toHaveProperty('polluted');
});

test('variables are found by group and name', () => {
  kesto_register_variable('tips', 'amount', 0);
  expect(kesto_get_variable('tips', 'amount')).toBe(0);
  expect(kesto_get_variable('tips', 'constructor')).toBeUndefined();
  expect(kesto_get_variable('none', 'amount')).toBeUndefined();
});
