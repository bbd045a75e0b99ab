import { expect, test, vi } from 'vitest';
import { designSize } from './platform-start';

test.each([
  [479, 900, 479],
  [480, 900, 480],
  [1023, 700, 480],
  [1024, 768, 1024],
  [800, 400, 479],
  [1280, 500, 479],
  [1280, 501, 1024],
])('a window of %i x %i has designs for %i', (width, height, size) => {
  expect(designSize(width, height)).toBe(size);
});

test('guests get a slider in place of the fixed page, which stations keep', () => {
  const order = () => Array.from($('body > .menu-trigger, body > [id]'), ({ id, className }) => id || className);
  const shell = `<div class="menu-trigger"></div>
    <div id="main" class="bg-1" bg="1"><div id="content" class="main"></div><nav id="menu"></nav></div>`;
  document.body.innerHTML = shell;
  vrel.app.initPlatform();
  vrel.app.initPlatform();
  expect(order()).toEqual(['menu', 'menu-trigger', 'slider']);

  document.body.innerHTML = shell;
  app.station_enabled = true;
  vrel.app.initPlatform();
  expect(order()).toEqual(['menu-trigger hidden', 'main']);
  app.station_enabled = false;
});

test('whoever waits for the start runs once, also after one that fails', () => {
  const error = vi.spyOn(console, 'error').mockReturnValue();
  const [waiting, task] = [vi.fn(), vi.fn()];
  const fail = () => {
    throw new Error('no');
  };
  vrel.app.ready(fail);
  vrel.app.ready(waiting);
  vrel.app.steps.intervals.failing = { timer: 1e9, immediate: true, exec: fail };
  vrel.app.steps.intervals.task = { timer: 1e9, immediate: true, exec: task };
  vrel.app.platformIsRunning();
  vrel.app.platformIsRunning();
  expect([waiting, task, error].map((fn) => fn.mock.calls.length)).toEqual([1, 1, 2]);
  error.mockRestore();
});

test('a price follows its promotion to the second', () => {
  vi.useFakeTimers({ now: 100_000 });
  const soup = { menu_special_price: 7, article_promo_enable: 1, article_promo_start: 101, article_promo_end: 104 };
  localCache.articles = { 501: soup as any };
  $('<div class="kesto-element-articles" data-id="501">').appendTo(document.body);
  vrel.app.steps.intervals.promotions.exec();
  const stamps = [1, 1, 1, 1].map((seconds) => {
    vi.advanceTimersByTime(seconds * 1000);
    return soup.article_promo_enable;
  });
  expect(stamps).toEqual([1, 102, 102, 104]);
  vi.useRealTimers();
});
