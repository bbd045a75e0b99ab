import { expect, test, vi } from 'vitest';

const { carousel } = vrel.plugins;
const items = (count = 3) => Array.from({ length: count }, (_item, at) => $(`<p><img src="${at}.png"></p>`));

test('only the first item shows until all are laid out', () => {
  vi.useFakeTimers();
  const element = carousel(items());
  const hidden = () => element.find('.displayNone').length;
  expect(hidden()).toBe(2);
  vi.advanceTimersByTime(999);
  expect(hidden()).toBe(2);
  vi.advanceTimersByTime(1);
  expect(hidden()).toBe(0);
  vi.useRealTimers();
});

test.each([
  [{}, 1, 2],
  [{ nav: 0, dots: false } as const, 0, 0],
  [{ items: 1 }, 1, 4],
  [{ items: 4 }, 0, 0],
])('four items with %j have %d pair of arrows and %d dots', (options, arrows, dots) => {
  const element = carousel(items(4), options);
  expect([element.find('.owl-nav').length, element.find('.owl-dot').length]).toEqual([arrows, dots]);
});

test('designs find every part, the active dot apart', () => {
  const element = carousel(items(4)).wrap('<div>').parent();
  const count = (key: string) => element.find(`[data-designer="${key}"]`).length;
  const keys = ['owl', 'owl-dot-span', 'owl-dot-span-active', 'owl-item', 'owl-item-img', 'owl-prev', 'owl-icon-next'];
  expect(keys.map(count)).toEqual([1, 1, 1, 4, 4, 1, 2]);
  expect(JSON.parse(element.find('.owl-dots').attr('data-designer-label') ?? '')).toEqual({
    en: 'Dots Container',
    de: 'Punkte Behälter',
  });
});

test('a click shows the picture in full size when that is wanted', () => {
  const imgZoom = vi.fn();
  Object.assign(vrel.modal, { templates: { imgZoom } });
  carousel(items(), { clickable: true }).find('p').eq(1).trigger('click');
  carousel(items()).find('p').eq(2).trigger('click');
  expect(imgZoom.mock.calls).toEqual([['1.png']]);
});
