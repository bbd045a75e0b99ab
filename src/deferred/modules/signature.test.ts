import { expect, test } from 'vitest';

test('the pad takes the focus from the button in whose place it comes, and gives it back', async () => {
  vrel.custom_modules.helpers.signatureModal('', '').append('<p>Terms</p>');
  await Promise.resolve();
  $('.accept-signature').trigger('focus').trigger('click');
  expect(document.activeElement?.getAttribute('aria-label')).toBe('Signature');
  $('.kesto-module-signing-buttons a').first().trigger('focus').trigger('click');
  expect(document.activeElement?.textContent).toBe('Accept & Sign');
});
