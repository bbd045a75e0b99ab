import { expect, test, vi } from 'vitest';

const { animatedBorderOnHover, draggable } = vrel.plugins;

test('the border moves only under the pointer', () => {
  const animatedBorder = vi.fn();
  Object.assign(vrel.plugins, { animatedBorder });
  const tile = animatedBorderOnHover($('<div>')).trigger('mouseenter').trigger('mouseleave');
  expect(animatedBorder.mock.calls).toEqual([
    [tile, null, false],
    [tile, null, true],
  ]);
});

test('an element loses its drag handle, and keeps its own content', () => {
  const element = $(`<div class="vrel-design-draggable"><p><i class="ui-draggable-kesto-handle"></i></p>
    <b class="kesto-designer-pos"></b></div>`);
  draggable.destroy(element);
  expect([element.find('i, b').length, element.find('p').length, element.attr('class')]).toEqual([0, 1, '']);
});
