import { beforeEach, expect, test } from 'vitest';

const { active } = vrel;

beforeEach(() => {
  active.override_hotel = null;
});

/** A page as it opens for a member app, and the mark that its settings leave in it. */
function open(page: string, applied: string): void {
  const slides = $(`<div data-hotel="${page}"><div id="content" data-active-hotel="${applied}"></div></div>`).get();
  mySwiper = { slides, activeIndex: 0 } as any;
}

test.each<[page: string, applied: string, forced: string | null, hotel: string | 0]>([
  ['hk', 'mb', null, 'hk'],
  ['', 'mb', null, 'mb'],
  ['0', 'mb', null, 'mb'],
  ['0', '', null, 0],
  ['', '', null, 0],
  ['hk', 'mb', 'ot', 'ot'],
])('page of "%s" with settings of "%s", forced %s', (page, applied, forced, hotel) => {
  open(page, applied);
  active.override_hotel = forced;
  expect(active.hotel()).toBe(hotel);
});

test('without a page no member app is open', () => {
  mySwiper = null;
  expect(active.hotel()).toBe(0);
});
