import { beforeEach, expect, test } from 'vitest';

const { active } = vrel;
const { swiper } = vrel.plugins;

beforeEach(() => {
  active.override_hotel = null;
});

/** A page as it opens for a member app, and the mark that its settings leave in it. */
function open(page: string, applied: string): void {
  swiper.getActive = () => $(`<div data-hotel="${page}"><div id="content" data-active-hotel="${applied}"></div></div>`);
}

test.each<[page: string, applied: string, forced: string | null, hotel: string | 0]>([
  ['hk', 'mb', null, 'hk'],
  ['', 'mb', null, 'mb'],
  ['', '', null, 0],
  ['hk', 'mb', 'ot', 'ot'],
])('page of "%s" with settings of "%s", forced %s', (page, applied, forced, hotel) => {
  open(page, applied);
  active.override_hotel = forced;
  expect(active.hotel()).toBe(hotel);
});

test('without a page no member app is open', () => {
  swiper.getActive = () => $();
  expect(active.hotel()).toBe(0);
});
