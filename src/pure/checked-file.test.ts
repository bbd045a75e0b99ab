import { expect, test } from 'vitest';
import { attachStyle } from './checked-file';

test("a plug-in's style sheet replaces its own earlier version, and no other of the same name", () => {
  document.head.innerHTML = '<link rel="stylesheet" href="/app/style/base.css?8">';
  for (const file of ['one/base.css?1', 'two/base.css?1', 'one/base.css?2']) attachStyle(`https://a.example/${file}`);
  const links = [...document.head.querySelectorAll('link')].map(({ href }) => href.split('/').slice(-2).join('/'));
  expect(links).toEqual(['style/base.css?8', 'two/base.css?1', 'one/base.css?2']);
});
