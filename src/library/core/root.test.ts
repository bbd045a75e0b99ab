import { expect, test, vi } from 'vitest';

test('a guarded call keeps its failure from the caller', () => {
  const onError = vi.fn();
  vrel.try(() => {
    throw new Error('no');
  }, onError);
  expect(onError).toHaveBeenCalledWith(new Error('no'));
  expect(vrel.try(() => 1)).toBeUndefined();
});

test('the debug panel shows values as text', () => {
  vrel.debugger.fixed({ a: 1, b: '<img src=x>' });
  vrel.debugger.fixed('more', true);
  expect($('.debugger').text()).toBe('a --> 1b --> <img src=x>more');
  vrel.debugger.fixed('only this');
  expect($('.debugger')).toHaveLength(1);
  expect($('.debugger').text()).toBe('only this');
});
