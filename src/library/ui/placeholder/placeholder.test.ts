import { expect, test } from 'vitest';

const { contentLoader } = vrel.plugins;

test('placeholders take the place of the content, or come below it, and go without it', () => {
  const container = $('<div><p>old</p></div>');
  const shapes = () => [
    container.children('p').length,
    container.children('.kesto-contentLoader-wrapper').length,
    container.find('.kesto-contentLoader-wrapper-cell').length,
  ];
  contentLoader(container);
  expect(shapes()).toEqual([0, 1, 4]);
  contentLoader(container, false, false, true);
  expect(shapes()).toEqual([0, 1, 1]);
  container.append('<p>new</p>');
  contentLoader(container, false, true);
  expect(shapes()).toEqual([1, 2, 5]);
  contentLoader(container, true);
  expect(shapes()).toEqual([1, 0, 0]);
});
