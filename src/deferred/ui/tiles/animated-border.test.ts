import { expect, test } from 'vitest';

const { animatedBorder, animatedBorderOnHover } = vrel.plugins;
const stateOf = (element: JQuery) => [element.hasClass('active'), element.children().length];

test('a tile has one frame, and only under the pointer', () => {
  const tile = animatedBorderOnHover($('<div>')).trigger('mouseenter').trigger('mouseenter');
  expect(stateOf(tile)).toEqual([true, 4]);
  expect(tile.trigger('mouseleave')[0].outerHTML).toBe('<div class=""></div>');
});

test('the frame leaves the previous element, and one that never had it stays as it is', () => {
  const [first, second, other] = [$('<div>'), $('<div>'), $('<div class="active"><b></b></div>')];
  animatedBorder(second, animatedBorder(first));
  animatedBorder(other, '', true);
  expect([first, second, other].map(stateOf)).toEqual([
    [false, 0],
    [true, 4],
    [true, 1],
  ]);
});
