import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const { swipe, pullToRefresh } = vrel.plugins;

let element: JQuery;
let now = 0;

beforeEach(() => {
  vi.useFakeTimers();
  element = $('<div>').appendTo(document.body);
  vi.spyOn(element[0], 'offsetWidth', 'get').mockReturnValue(400);
  vi.spyOn(element[0], 'offsetHeight', 'get').mockReturnValue(600);
});
afterEach(() => {
  vi.useRealTimers();
  element.remove();
});

function event(type: string, more: object) {
  const made = new Event(type, { bubbles: true });
  // The slider of an earlier test file may still listen at the document, and walks this list.
  const members = { changedTouches: [], ...more, timeStamp: now };
  for (const [name, value] of Object.entries(members)) Object.defineProperty(made, name, { value });
  element[0].dispatchEvent(made);
}

/** Draws a finger over the element, from one place through the others. */
function touch(duration: number, ...places: [x: number, y: number][]) {
  const at = ([pageX, pageY]: [number, number]) => ({ touches: [{ pageX, pageY }] });
  event('touchstart', at(places[0]));
  for (const place of places.slice(1)) event('touchmove', at(place));
  now += duration;
  event('touchend', { touches: [] });
}

type Drag = [direction: string, duration: number, from: [number, number], to: [number, number], closes: boolean];

test.each<Drag>([
  ['down', 800, [200, 0], [200, 201], true],
  ['down', 800, [200, 0], [200, 120], false],
  ['down', 500, [200, 0], [200, 121], true],
  ['to the left', 800, [380, 0], [170, 0], true],
  ['to the left', 300, [380, 0], [246, 0], true],
  ['to the left', 300, [340, 0], [0, 0], false],
  ['to the right', 800, [30, 0], [231, 0], true],
  ['to the right', 300, [30, 0], [131, 0], true],
  ['to the right', 800, [30, 0], [131, 0], false],
  ['to the right', 300, [60, 0], [400, 0], false],
])('a drag %s of %d ms from %j to %j', (direction, duration, from, to, closes) => {
  const onClose = vi.fn();
  if (direction === 'down') swipe.verticalDraggableToBottom(element, null, onClose, null, true);
  if (direction === 'to the left') swipe.horizontalDraggableEdgeToLeft(element, null, onClose);
  if (direction === 'to the right') swipe.horizontalDraggableEdgeToRight(element, null, onClose);
  touch(duration, from, to);
  expect(element.attr('style')).toBe(undefined);
  vi.advanceTimersByTime(500);
  touch(duration, from, to);
  expect(/100v[hw] !important/.test(element.attr('style') ?? '')).toBe(closes);
  vi.advanceTimersByTime(300);
  expect(onClose).toHaveBeenCalledTimes(closes ? 1 : 0);
});

test('a sheet follows the finger, and stays as long as its content is scrolled', () => {
  const scroller = $('<div>').appendTo(element);
  swipe.verticalDraggableToBottom(element, scroller, null, null, true);
  vi.advanceTimersByTime(500);
  event('touchstart', { touches: [{ pageX: 0, pageY: 100 }] });
  event('touchmove', { touches: [{ pageX: 0, pageY: 149 }] });
  expect(element[0].style.top).toBe('');
  event('touchmove', { touches: [{ pageX: 0, pageY: 160 }] });
  expect([element[0].style.top, scroller[0].style.overflow]).toEqual(['60px', 'hidden']);
  now += 1000;
  event('touchend', { touches: [] });
  expect([element[0].style.top, scroller[0].style.overflow, element[0].className]).toEqual(['', '', 'restoring-top']);
  scroller.scrollTop(5);
  touch(100, [0, 0], [0, 500]);
  expect(element[0].style.top).toBe('');
});

test('a sheet that its owner has placed follows from there, and returns', () => {
  element.css({ position: 'absolute', top: 30 });
  swipe.verticalDraggableToBottom(element);
  vi.advanceTimersByTime(500);
  event('touchstart', { touches: [{ pageX: 0, pageY: 100 }] });
  event('touchmove', { touches: [{ pageX: 0, pageY: 160 }] });
  expect(element[0].style.top).toBe('90px');
  now += 1000;
  event('touchend', { touches: [] });
  expect(element[0].style.top).toBe('30px');
});

test('a sheet follows the finger only when nothing under it can scroll back', () => {
  const sheet = element.wrap('<div>').parent();
  swipe.verticalDraggableToBottom(sheet, null, null, null, true);
  vi.advanceTimersByTime(500);
  const pulled = (scrolled: number) => {
    element.scrollTop(scrolled);
    touch(100, [0, 0], [0, 500]);
    return sheet[0].style.top;
  };
  expect([pulled(5), pulled(0)]).toEqual(['', '100vh']);
  element.unwrap();
});

test('a second finger zooms, and gives the sheet back', () => {
  swipe.verticalDraggableToBottom(element, null, null, null, true);
  vi.advanceTimersByTime(500);
  const fingers = (...places: number[]) => ({ touches: places.map((pageY) => ({ pageX: 0, pageY })) });
  event('touchstart', fingers(0));
  event('touchmove', fingers(100));
  expect(element[0].style.top).toBe('100px');
  event('touchstart', fingers(100, 300));
  event('touchmove', fingers(500, 700));
  expect(element[0].style.top).toBe('');
  event('touchend', fingers(500));
  expect(element[0].style.top).toBe('');
});

test('a pushed sheet tells how far it has come, and that it is back', () => {
  const onMove = vi.fn();
  swipe.horizontalDraggableEdgeToRight(element, onMove);
  vi.advanceTimersByTime(500);
  touch(1000, [10, 0], [25, 0], [60, 0], [15, 0]);
  expect(onMove.mock.calls).toEqual([
    [50, 60],
    [0, 0],
  ]);
  expect(element[0].style.left).toBe('');
});

test.each<[gesture: string, threshold: number | undefined, x: number, duration: number, heard: boolean]>([
  ['swipeLeft', undefined, -150, 100, true],
  ['swipeLeft', undefined, -149, 100, false],
  ['swipeLeft', 50, -50, 100, true],
  ['swipeRight', undefined, 150, 100, true],
  ['swipeRight', undefined, -150, 100, false],
  ['longTap', undefined, 0, 500, true],
  ['longTap', undefined, 0, 400, false],
  ['hold', undefined, 0, 500, true],
  ['hold', undefined, 20, 500, false],
  ['hold', 0, 0, 1, true],
])('%s with threshold %s: moved by %d px in %d ms', (gesture, threshold, x, duration, heard) => {
  const handler = vi.fn();
  expect(swipe.bind(element, gesture, handler, threshold)).toBe(element);
  event('pointerdown', { pageX: 200, pageY: 0 });
  event('pointermove', { pageX: 200 + x, pageY: 0 });
  now += duration;
  vi.advanceTimersByTime(duration);
  event('pointerup', { pageX: 200 + x, pageY: 0 });
  expect(handler).toHaveBeenCalledTimes(heard ? 1 : 0);
});

test('gestures on one element leave the browser only what all of them can spare, and no picture to drag', () => {
  const left = (...gestures: string[]) => {
    element.css('touch-action', '');
    for (const gesture of gestures) swipe.bind(element, gesture, () => {});
    return element.css('touch-action');
  };
  expect([left('swipeLeft', 'longTap'), left('tap', 'swipeUp'), left('swipeUp', 'swipeLeft', 'tap')]).toEqual([
    'pan-y',
    'pan-x',
    'none',
  ]);
  const drag = (picture: JQuery) =>
    picture.appendTo(element)[0].dispatchEvent(new Event('dragstart', { bubbles: true, cancelable: true }));
  expect([drag($('<img>')), drag($('<img draggable="true">'))]).toEqual([false, true]);
});

test('two taps are one double tap', () => {
  const handler = vi.fn();
  swipe.bind(element, 'doubleTap', handler);
  for (const pause of [0, 600, 100, 100]) {
    now += pause;
    event('pointerdown', { pageX: 0, pageY: 0 });
    event('pointerup', { pageX: 0, pageY: 0 });
  }
  expect(handler).toHaveBeenCalledTimes(1);
});

test.each([
  ['', () => null],
  [' in the window', () => $(window) as JQuery<any>],
])('a list%s refreshes once when it was pulled far enough, for everybody who asked', (_where, scroller) => {
  const order: number[] = [];
  pullToRefresh.ele(element, scroller(), () => order.push(1));
  pullToRefresh.ele(element, null, () => order.push(2));
  touch(100, [0, 0], [0, 350]);
  expect(element.next('[data-ptr-symbol]').hasClass('reached')).toBe(true);
  vi.advanceTimersByTime(1600);
  expect(order).toEqual([]);
  touch(100, [0, 0], [0, 351]);
  vi.advanceTimersByTime(1599);
  expect(order).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(order).toEqual([1, 2]);
  expect(element[0].style.top).toBe('');
  touch(100, [0, 0], [0, 400]);
  vi.advanceTimersByTime(10_000);
  touch(100, [0, 0]);
  vi.advanceTimersByTime(2000);
  expect(order).toEqual([1, 2]);
});
