import { expect, test } from 'vitest';

const { important, removeStyleAttribute, hasStyleAttribute, font, setMetaThemeColor, scroll, blur } = vrel.style;
const PICTURE = "background: url('data:image/png;base64,AA:BB')";

test('inline styles are changed declaration by declaration; addresses in them stay whole', () => {
  expect(important(`color:red;${PICTURE};`)).toBe(`color:red!important;${PICTURE}!important;`);
  expect(important('color:red!important')).toBe('color:red!important');
  expect(removeStyleAttribute(`color:red; ${PICTURE};color:blue`, 'color')).toBe(`color:red; ${PICTURE}`);
  expect(removeStyleAttribute('width:1px', 'color')).toBe('width:1px');
  expect(hasStyleAttribute('width:1px; color:red', 'color')).toBe(true);
  expect(hasStyleAttribute(PICTURE, 'base64,AA')).toBe(false);
});

test('a font is loaded once, by whatever name and form it is asked for', () => {
  font('{"family":"Source Sans","is_custom":0}');
  font('Source Sans', 'another-id');
  font('');
  const links = $('link[id^="user-font-"]');
  expect(links.get().map(({ id }) => id)).toEqual(['user-font-Source-Sans']);
  expect(links.attr('href')).toBe(`${options.uri.wp}kesto-font-server?font=Source%20Sans`);
  font('Lora');
  expect($('link[id^="user-font-"]')).toHaveLength(2);
});

test("the browser's bars take one colour, which may be one that the owner picked", () => {
  globalThis.$KESTO_COLOR_PICKER_INDEX = { 3: '#123456' };
  const colours = () =>
    $('meta[name="theme-color"]')
      .get()
      .map((meta) => $(meta).attr('content'));
  setMetaThemeColor('#fff');
  setMetaThemeColor('var(--color-picker-3)');
  expect(colours()).toEqual(['#123456']);
  setMetaThemeColor('var(--color-picker-4)');
  expect(colours()).toEqual(['var(--color-picker-4)']);
  isDeviceApp = true;
  setMetaThemeColor('#000');
  expect(colours()).toEqual(['var(--color-picker-4)']);
  isDeviceApp = false;
});

test('the page is held still, and blurred, until it is released', () => {
  const page = $('<div class="body">').appendTo(document.body);
  const state = () => [document.body.classList.contains('stop-scrolling'), page.hasClass('blur')];
  scroll(false);
  scroll(undefined as any);
  blur(false);
  expect(state()).toEqual([true, true]);
  scroll(true);
  blur(true);
  expect(state()).toEqual([false, false]);
});
