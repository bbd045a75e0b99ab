import { beforeEach, expect, test, vi } from 'vitest';

const imgZoom = vi.fn();
let target: JQuery;

beforeEach(() => {
  vi.useFakeTimers();
  document.body.innerHTML = '<div id="target"><p>old</p></div>';
  target = $('#target');
  Object.assign(vrel.modal, { templates: { imgZoom } });
  return () => void vi.useRealTimers();
});

const MARKUP = `
  <div class="kesto-htmlgen-ele ui-draggable note" style="left:3px" title="x" data-designer="hello">
    <i class="ui-resizable-handle"></i>
    <kesto-htmlgen-ele data-locale='{"en":"Hello","de":"Hallo"}'></kesto-htmlgen-ele>
    <figure style="top:1px"><img src="/a.png"></figure>
  </div>
  <div class="kesto-htmlgen-ele" data-creator="Z" style="left:4px"></div>`;

test("a block is shown without what the designer's editor left in it", () => {
  const everyRow = vi.fn();
  vrel.htmlGen.play(target, 'one', { 479: MARKUP }, {}, { color: 'red' }, everyRow);
  expect(target.attr('data-device')).toBe('1024');
  const content = target.find('[data-gc-instance="one"] > [data-designer="kesto-htmlgen-container"]');
  expect(content.attr('style')).toContain('red');
  const [row, untouched] = content.children().get();
  expect(row.outerHTML).toMatch(/^<div class="kesto-htmlgen-ele note" data-designer="hello">/);
  expect(row.textContent?.trim()).toBe('Hello');
  expect($(row).find('[style], .ui-resizable-handle')).toHaveLength(0);
  expect(untouched.getAttribute('style')).toBe('left:4px');
  expect(everyRow).toHaveBeenCalledTimes(1);
  $(row).find('figure')[0].click();
  expect(imgZoom).toHaveBeenCalledExactlyOnceWith('/a.png');
});

test('its styles are written for each size, and go with it', () => {
  const styles = {
    479: { 'hello::color': 'red', 'kesto-htmlgen-container::background-image': 'none' },
    1024: { 'hello span:open:border-radius': '3px', 'hello::css': 'top: 0', 'hello::background-image': 'url(/a.png' },
  };
  vrel.htmlGen.play(target, 'two', { 1024: MARKUP }, styles);
  const scope = '[data-gc-instance="two"]';
  expect($('style#two').text()).toBe(
    [
      `@media (max-width: 767px) { ${scope} [data-designer="hello"]{ color: red !important; }`,
      `${scope}{ background-image: none !important; } }`,
      `${scope} [data-designer-state="open"] [data-designer="hello"] span{ border-radius: 3px; -webkit-border-radius: 3px; }`,
      `${scope} [data-designer="hello"]{ top: 0 }`,
      `${scope} [data-designer="hello"]{ background-image: url(/a.png) !important; }`,
    ].join(' '),
  );
  vi.advanceTimersByTime(1000);
  expect($('style#two')).toHaveLength(1);
  target.empty();
  vi.advanceTimersByTime(1000);
  expect($('style#two')).toHaveLength(0);
});
