/*
 * Registers functions by plug-in and name, then calls them or looks at the registry on `window`.
 * That registry is not emptied between tests, so the last one still finds `stores` from the first.
 */
import { expect, test, vi } from 'vitest';

test('a function that a plug-in offers is called by name', () => {
  kesto_register_function('stores', 'loadStore', ({ store }) => `store ${store}`);
  kesto_register_function('stores', 'nothing', () => undefined);
  expect(kesto_call_function('stores', 'loadStore', { store: 3 })).toBe('store 3');
  // An offered function's `undefined` is passed on; the empty text is only for functions that are
  // missing.
  expect(kesto_call_function('stores', 'nothing')).toBeUndefined();
  expect(kesto_function_exists('stores', 'loadStore')).toBe(true);
});

test('what nobody offers gives an empty text, with a warning when the plug-in is there', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  expect(kesto_call_function('chats', 'open')).toBe('');
  // Names arrive from other devices, and must not find what every object inherits.
  expect(kesto_call_function('constructor', 'assign')).toBe('');
  // Neither plug-in is registered, so both calls stay silent.
  expect(warn).not.toHaveBeenCalled();
  // `stores` is registered but has no such function of its own, hence the warning.
  expect(kesto_call_function('stores', 'toString')).toBe('');
  expect(warn).toHaveBeenCalledTimes(1);
  warn.mockRestore();
});

test('functions around records are kept by element type', () => {
  const fn = () => {};
  kesto_register_orm_before_function('article', 'a', fn);
  kesto_register_content_set_success_function('b', 'article', fn);
  // An empty type counts as none, so this lands under the name for all types.
  kesto_register_content_set_success_function('b', '', fn);
  expect(Object.keys(window.$KESTO_REGISTER_FUNCTION ?? {})).toEqual([
    'stores',
    'core-orm-before-article',
    'core-content-set-success-article',
    'core-content-set-success',
  ]);
});
