import { expect, test, vi } from 'vitest';

const { address_lookup } = vrel.api.google;
const scripts = () => $('script[src*="maps/api/js"]');

test('the script is asked for every second until it comes, and then all who have waited go on', () => {
  vi.useFakeTimers();
  const ready = vi.fn();
  address_lookup.api(ready);
  address_lookup.api('');
  address_lookup.api(ready);
  expect(scripts()).toHaveLength(1);
  scripts()[0].dispatchEvent(new Event('error'));
  vi.advanceTimersByTime(1000);
  expect([scripts().length, ready.mock.calls.length]).toEqual([1, 0]);
  scripts()[0].dispatchEvent(new Event('load'));
  address_lookup.api(ready);
  expect([scripts().length, ready.mock.calls.length]).toEqual([1, 3]);
});

test('while a plug-in loads the script nobody waits, and no input counts as bound before it is there', () => {
  scripts().remove();
  address_lookup.loading_api = false;
  globalThis.isGoogleLoading = true;
  const input = $('<input>');
  const bind = vi.fn(() => address_lookup.autoComplete(input));
  address_lookup.api(bind);
  expect([bind.mock.calls.length, scripts().length]).toEqual([1, 0]);
  expect(input.attr('data-autocomplete-binded')).toBeUndefined();
});
