/*
 * Registers hooks for content and for the device, then checks the lists on `window` that keep
 * them.
 */
import { expect, test, vi } from 'vitest';

test('content hooks wait in order, those for every display apart', () => {
  const [a, b, c, each] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()];
  kesto_register_content_ready(a);
  kesto_register_content_ready(b, false, true);
  kesto_register_content_ready(c);
  kesto_register_content_ready(each, true, true);
  // `b` came second but stands first, because of its third argument.
  expect(window.$KESTO_REGISTER_CONTENT_READY).toEqual([b, a, c]);
  expect(window.$KESTO_REGISTER_CONTENT_READY_PERSISTENT).toEqual([each]);
});

test('a device hook that comes late also runs at once', () => {
  const [early, late] = [vi.fn(), vi.fn()];
  kesto_register_device_ready(early);
  window.$KESTO_DEVICE_IS_READY = true;
  kesto_register_device_ready(late);
  expect(early).not.toHaveBeenCalled();
  // This call comes from registering alone, and the hook is kept in the list as well.
  expect(late).toHaveBeenCalledTimes(1);
  expect(window.$KESTO_REGISTER_DEVICE_READY).toEqual([early, late]);
});
