import { expect, test, vi } from 'vitest';
import { listenToBackButton } from './back-button';

test("the device's back button closes a menu or an order, turns the pages back to the first, and spares dialogs", () => {
  const exitApp = vi.fn();
  Object.assign(navigator, { app: { exitApp } });
  vi.spyOn(Element.prototype, 'clientWidth', 'get').mockReturnValue(390);
  document.body.innerHTML = '<div id="slider" class="swiper"><div class="swiper-wrapper"></div></div>';
  const { swiper } = vrel.plugins;
  swiper.noSwiperAnimation = true;
  swiper.ele(true);
  for (const _page of ['start', 'offer', 'category']) swiper.new();
  listenToBackButton();
  const press = () => {
    document.dispatchEvent(new Event('backbutton', { cancelable: true }));
    return [swiper.getActive().index(), exitApp.mock.calls.length];
  };

  expect(press()).toEqual([1, 0]);
  const dialog = vrel.modal.new('Basket', '');
  expect(press()).toEqual([1, 0]);
  dialog.remove();
  const veil = $('<div class="kesto-menu-veil">').on('click', () => veil.remove());
  veil.appendTo(document.body);
  expect(press()).toEqual([1, 0]);
  expect(press()).toEqual([0, 0]);
  const order = $('<div class="station"><a class="back-button"></a></div>').on('click', () => order.remove());
  vi.spyOn(order.appendTo(document.body).children()[0], 'getClientRects').mockReturnValue([{}] as any); // it is in sight
  expect(press()).toEqual([0, 0]);
  expect(press()).toEqual([0, 1]);
});
