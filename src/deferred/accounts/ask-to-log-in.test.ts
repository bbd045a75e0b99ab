import { expect, test, vi } from 'vitest';

test('whoever is sent to the login comes back to where they were', () => {
  const [click_profile, cancelled] = [vi.fn(), vi.fn()];
  Object.assign(vrel.play.methods.bars, { profile: { click_profile } });
  vrel.popup.please_socialize('', cancelled, '', true);
  const [onClose, renderOnly, , , startPage, noReopenAfterLogin] = click_profile.mock.calls[0];
  expect([onClose, renderOnly, startPage, noReopenAfterLogin]).toEqual([cancelled, false, '', true]);
});
