import { afterEach, expect, test, vi } from 'vitest';
import { fakeShell } from '../../../journeys/support/unit/fake-shell';

const SOUP = 'https://pictures.example/soup.png';
const { cacheImage } = vrel.play.helpers;

afterEach(() => {
  vi.useRealTimers();
  localStorage.clear();
});

/** A device that has shown the picture once. */
function withCopy() {
  const shell = fakeShell();
  shell.network[SOUP] = 'soup';
  expect(cacheImage(SOUP)).toBe(SOUP);
  return { shell, copy: `file:///${Object.keys(shell.files)[0]}` };
}

test('a picture is downloaded once, and one that fails is asked for again', () => {
  const { shell, copy } = withCopy();
  const gone = 'https://pictures.example/gone.png';
  expect([SOUP, gone, gone].map((source) => cacheImage(source))).toEqual([copy, gone, gone]);
  expect(shell.downloads).toEqual([SOUP, gone, gone]);
});

test('a copy that no longer loads is dropped, and the page shows the picture itself', () => {
  const { shell, copy } = withCopy();
  const loads = vi.spyOn(HTMLImageElement.prototype, 'src', 'set');
  const shown = $(`<p><img src="${cacheImage(SOUP)}"><b style="background-image: url('${copy}')"></b></p>`).appendTo(
    'body',
  );
  (loads.mock.contexts[0] as HTMLImageElement).dispatchEvent(new Event('error'));
  loads.mockRestore();
  expect([shown.find('img').attr('src'), shown.find('b').css('background-image')]).toEqual([SOUP, `url("${SOUP}")`]);
  expect([shell.files, vrel.storage.get('localUser.imgCache')]).toEqual([{}, '{}']);
});

test('clearing removes the copies, and calls back when they are gone and after six seconds', () => {
  vi.useFakeTimers();
  const { shell } = withCopy();
  const cleared = vi.fn();
  ImgCache.clearCache(cleared);
  vi.advanceTimersByTime(1000);
  expect([shell.files, cleared.mock.calls.length]).toEqual([{}, 1]);
  vi.advanceTimersByTime(60_000);
  expect(cleared).toHaveBeenCalledTimes(2);
});
