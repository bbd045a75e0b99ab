import { expect, test, vi } from 'vitest';
import './mobile_basket.js';

declare let localCache: Record<string, any>;
declare let basket: Record<string, any>;

const two = { a: {}, b: {}, meta: {} };

test.each([
  ['the open offer', 6, { 5: { a: {} }, 6: two }, '6', 2],
  ['the open offer, though it is empty', 6, { 5: two }, '6', 0],
  ['without one, the offer of this view that has entries', 0, { 4: two, 5: { meta: {} }, 6: two }, '6', 2],
  ['what was chosen on a slide', 6, { 5: two, 21: { a: {} } }, '21', 1],
])('the button counts and opens %s', (_what, shown, held, opened, count) => {
  localCache.offers = { 5: {}, 6: {}, 21: { cart_type: 'info' } };
  basket = held;
  vrel.active.offer = shown;
  vi.spyOn(vrel.plugins.swiper, 'getActive').mockReturnValue($('<div>').attr('data-offer', shown));
  Object.assign(vrel.basket, { display: vi.fn() });
  const entry = (vrel.play.methods.headers as Record<string, any>).mobile_basket;
  expect(entry.getCountermobile_basket()).toBe(count);
  entry.click_mobile_basket();
  expect(String(vrel.active.offer)).toBe(opened);
});

test('who has looked at what a slide holds finds the open offer again', () => {
  localCache.offers = { 6: {}, 21: { cart_type: 'info' } };
  basket = { 21: { a: {} } };
  vrel.active.offer = 6;
  vi.spyOn(vrel.plugins.swiper, 'getActive').mockReturnValue($('<div>').attr('data-offer', 6));
  Object.assign(vrel.basket, { display: vi.fn() });
  const entry = (vrel.play.methods.headers as Record<string, any>).mobile_basket;
  entry.click_mobile_basket();
  basket[6] = two;
  expect([String(vrel.active.offer), entry.getCountermobile_basket()]).toEqual(['21', 2]);
});

test('a line of the tray says for when its dish is wished', () => {
  const drawn = (order_value2: number | string) => {
    const line = $('<div><p data-designer="price_container">9.50</p></div>');
    const basketEntry = JSON.stringify({ order_value2 });
    return [...kesto_call_templates('mobile', 'basketItem', line, { basketEntry }).children()].map(
      (part) => part.innerHTML,
    );
  };
  expect(['', 1767348000].map(drawn)).toEqual([['9.50'], ['02.01.2026 10:00', '9.50']]);
});
