import { afterEach, expect, test, vi } from 'vitest';
import { isFirstInSession, plainStore } from './plain-store';

const refuse = () => {
  throw new Error('refused');
};

afterEach(() => {
  vi.restoreAllMocks();
  plainStore.clear();
});

test.each([
  ['full', ['setItem'], 'en'],
  ['blocked', ['setItem', 'getItem', 'removeItem'], null],
] as const)('what a %s store refuses lasts as long as the page, for every script', async (_name, methods, kept) => {
  plainStore.set('lang', 'en');
  for (const method of methods) vi.spyOn(Storage.prototype, method).mockImplementation(refuse);
  expect([plainStore.set('lang', 'de'), plainStore.set('x-kesto-token1', 'staff')]).toEqual([false, false]);
  vi.resetModules();
  const { plainStore: copy } = await import('./plain-store');
  expect([copy.get('lang'), copy.kept('lang'), vrel.cookie.get('x-kesto-token1')]).toEqual(['de', kept, 'staff']);

  vrel.cookie.clear();
  expect([copy.get('lang'), copy.get('x-kesto-token1')]).toEqual(['de', null]);
  expect(isFirstInSession('reloaded')).toBe(false);

  vi.restoreAllMocks();
  expect([plainStore.set('lang', 'it'), plainStore.get('lang')]).toEqual([true, 'it']);
});
