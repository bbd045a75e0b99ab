import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.restoreAllMocks();
});

test('full screen is offered to a page that does not have it', () => {
  const show = vi.fn();
  const closeAll = vi.fn();
  const request = vi.fn();
  Object.assign(vrel, { toast: { new: show, closeAll } });
  document.documentElement.requestFullscreen = request;
  vi.spyOn(screen, 'height', 'get').mockReturnValue(innerHeight);
  kesto_show_fullscreen_message();
  expect(show).not.toHaveBeenCalled();
  vi.spyOn(screen, 'height', 'get').mockReturnValue(innerHeight + 90);
  kesto_show_fullscreen_message();
  const [start, later] = show.mock.calls[0][0].find('a');
  later.click();
  expect(request).not.toHaveBeenCalled();
  start.click();
  expect(request).toHaveBeenCalledTimes(1);
  expect(closeAll).toHaveBeenCalledTimes(2);
});

test('unsaved changes hold back whoever wants to go on, until the user agrees to lose them', () => {
  const alert = vi.fn((..._settings: any[]) => $('<div>'));
  Object.assign(vrel, { modal: { close: vi.fn(), templates: { alert } } });
  const mayLeave = () => dispatchEvent(new Event('beforeunload', { cancelable: true }));
  const next = vi.fn();
  kesto_check_for_unsaved_changes(next);
  expect(next).toHaveBeenCalledTimes(1);

  kesto_set_unsaved_changes();
  expect(mayLeave()).toBe(false);
  kesto_check_for_unsaved_changes(next);
  expect(next).toHaveBeenCalledTimes(1);
  const [yes] = alert.mock.calls[0][3];
  yes.trigger('click');
  expect(next).toHaveBeenCalledTimes(2);
  expect(mayLeave()).toBe(true);
});
