import { expect, test, vi } from 'vitest';

test.each([
  ['<p class="a">Hi <b>there</b></p> ', 'Hi there'],
  ['a <b', 'a'],
  ['a < b', 'a < b'],
  ['<!DOCTYPE html><?xml version="1.0"?><!-- x > y -->a&amp;b<![CDATA[c]]>', 'a&amp;bc'],
  [null, ''],
  [5, '5'],
])('%j without its markup is %j', (markup, text) => expect(clean(markup)).toBe(text));

test('markup is read as text without running anything', () => {
  const run = vi.fn();
  Object.assign(window, { run });
  expect(denc('Fish &amp; <b>chips</b><img src="x" onerror="run()"><script></script>')).toBe('Fish & chips');
  expect(denc(null)).toBe('');
  expect(run).not.toHaveBeenCalled();
});

test('a script shows as text, and so does the markup within it', () => {
  const shown = stripScripts('<b>a</b><script>"<img src=x onerror=run()>"</script>');
  expect(shown).toBe('<b>a</b><pre>"&lt;img src=x onerror=run()&gt;"</pre>');
});
