import { beforeEach, expect, test, vi } from 'vitest';

const { appflow } = vrel;

beforeEach(() => {
  appflow.callbacks = [];
  appflow.clear(true);
  appflow.put('whitelabel');
});

test('a readied flag tells everybody who listens at that moment, once', () => {
  const [first, second, late, plugin] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()];
  appflow.on('public', first);
  appflow.on('public', () => appflow.on('public', late));
  appflow.on('public', second);
  $(document).one('vrel.appflow.ready.public', plugin);
  appflow.ready('public');
  appflow.ready('public');
  for (const fn of [first, second, plugin]) expect(fn).toHaveBeenCalledTimes(1);
  expect(late).not.toHaveBeenCalled();
  expect(appflow).toHaveProperty('public', true); // as late plug-ins ask
  appflow.put('public');
  appflow.ready('public');
  expect(late).toHaveBeenCalledTimes(1);
  expect(first).toHaveBeenCalledTimes(1);
});

test('the waiting line runs one by one when all flags are ready, before the listeners of the last flag', () => {
  const order: string[] = [];
  const step = (name: string) =>
    appflow.new_callback(name, () => {
      order.push(name);
      appflow.callback_done(name);
    });
  step('first');
  step('second');
  appflow.on('whitelabel', () => order.push('listener'));
  expect(appflow.check()).toBe(false);
  appflow.ready('whitelabel');
  expect(order).toEqual(['first', 'second', 'listener']);
  expect(appflow.callback_identifiers).toEqual([]);
});

test('a step that is not marked done holds up the line and runs again', () => {
  const [head, next] = [vi.fn(), vi.fn()];
  appflow.new_callback('head', head);
  appflow.new_callback('next', next);
  appflow.ready('whitelabel');
  appflow.ready('other');
  expect(head).toHaveBeenCalledTimes(2);
  appflow.callback_done('head');
  expect(next).toHaveBeenCalledTimes(1);
});

test('waiting for the plug-ins keeps everything else from starting', () => {
  vi.useFakeTimers();
  const loaded = vi.fn();
  appflow.ready('whitelabel');
  appflow.on('kestovaready', loaded);
  expect(appflow.check()).toBe(false);
  appflow.ready('kestovaready');
  expect(loaded).not.toHaveBeenCalled();
  vi.advanceTimersByTime(10);
  expect(loaded).toHaveBeenCalledTimes(1);
  expect(appflow.check()).toBe(true);
  vi.useRealTimers();
});
