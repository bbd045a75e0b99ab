import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => vrel.modal.closeAll(true));

test.each([
  ['Delete', 1],
  ['Löschen', 1],
  ['delete', 0],
])('destroying takes the word %s and a password', (secure, times) => {
  const alert = vi.spyOn(window, 'alert').mockReturnValue();
  const verifyPassword = vi.fn((confirmed: () => void) => confirmed());
  Object.assign(vrel, { user: { verifyPassword } });
  const onConfirmed = vi.fn();
  vrel.modal.templates.criticalDelete(onConfirmed);
  $('.vrelModal input').val(secure);
  $('.vrel-modal-footer .button-red').trigger('click');
  expect([onConfirmed.mock.calls.length, $('.vrelModal').length]).toEqual([times, 1 - times]);
  expect(alert).toHaveBeenCalledTimes(1 - times);
  alert.mockRestore();
});
