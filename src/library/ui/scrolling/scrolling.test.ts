import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const { customScrollbar, scrollbar, scrollButtons } = vrel.plugins;
let scroller: JQuery;

beforeEach(() => {
  vi.useFakeTimers();
  scroller = $('<div>').appendTo($('<section>').appendTo(document.body));
  vi.spyOn(scroller[0], 'scrollHeight', 'get').mockReturnValue(2000);
  window.innerHeight = 800;
});
afterEach(() => {
  scroller.parent().remove();
  vi.useRealTimers();
});

test('only Firefox needs a scrollbar of ours', () => {
  customScrollbar(scroller, 1, true);
  expect(scroller.hasClass('vrel-ps-init')).toBe(false);
  customScrollbar(scroller);
  expect(scroller.hasClass('vrel-ps-init')).toBe(true);
  expect(() => customScrollbar('.nothing')).not.toThrow();
});

test('a button that is let go leaves the content where it is', () => {
  scrollButtons(scroller);
  const down = scroller.prev('.kesto-scrollButtons').find('.kesto-btn').last();
  down.trigger('pointerdown');
  vi.advanceTimersByTime(1000);
  $(document).trigger('pointerup');
  const place = scroller.scrollTop() ?? 0;
  expect(place).toBeGreaterThan(500);
  expect(place).toBeLessThan(1500);
  vi.advanceTimersByTime(2000);
  expect(scroller.scrollTop()).toBe(place);
});

test('the round buttons are pale where there is no way on', () => {
  scrollbar(scroller);
  vi.advanceTimersByTime(500);
  const pale = () =>
    scroller
      .children('.inactive')
      .map((_at, button) => button.className.split('-').pop())
      .get();
  const at = (top: number) => {
    scroller.scrollTop(top).trigger('scroll');
    return pale();
  };
  expect([at(0), at(600), at(1200)]).toEqual([['up inactive'], [], ['down inactive']]);
  vi.spyOn(scroller[0], 'scrollHeight', 'get').mockReturnValue(700);
  expect(at(0)).toHaveLength(2);
});
