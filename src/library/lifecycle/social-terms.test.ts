import { expect, test, vi } from 'vitest';

test("the privacy policy is the app's own, in the language of the moment", () => {
  fqdn = 'shop.example.com';
  const use = vi.fn();
  for (const code of ['de', 'fr']) {
    languages.activeLang = code;
    vrel.social_terms(use, true);
  }
  const query = 'kesto-get?dom=shop&action=document&document=privacy_policy&lang=';
  expect(use.mock.calls).toEqual(['de', 'fr'].map((code) => [`${options.uri.wp}${query}${code}`, true]));
  vrel.social_terms(use);
  expect(use.mock.calls[2][0].filter('iframe').attr('src')).toBe(`${options.uri.wp}${query}fr`);
  languages.activeLang = 'en';
});
