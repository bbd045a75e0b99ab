import { afterEach, beforeEach, expect, test } from 'vitest';
import { embedded } from '../../ui/tokens';

const settled = () => new Promise((done) => setTimeout(done));
const token = (name: string) => document.documentElement.style.getPropertyValue(name);

beforeEach(() => {
  document.body.innerHTML = '';
  document.body.className = '';
  global_settings = {};
});
afterEach(() => {
  localStorage.clear();
  delete window.$KESTO_REGISTER_CUSTOM_COLOR;
});

/** The declarations that a selector gets, in order. */
function rulesFor(selector: string, settings: Record<string, unknown>): string[] {
  Object.assign(global_settings, settings);
  vrel.play.styles();
  const lines = ($('#user-styles').text() ?? '').split('\n');
  const start = `${selector} { `;
  return lines.filter((line) => line.startsWith(start)).map((line) => line.slice(start.length, -2));
}

test.each<[selector: string, settings: Record<string, unknown>, declarations: string[]]>([
  ['.button-red', { 'button-red-f': '#fff' }, ['color: #ffffff !important;']],
  [
    '.button-blue',
    { 'button-blue': 'navy', button_blue_background: 'blue' },
    ['background-color: #0000ff !important; color: #ffffff !important;'],
  ],
  [
    '.button-new-blue',
    { 'button-blue': 'navy', button_blue_font_color: 'ivory' },
    ['background-color: #000080 !important; color: #fffff0 !important;'],
  ],
  ['.alert-success', { 'button-green': 'green' }, ['color: #ffffff !important; background-color: #008000 !important;']],
  [
    '.PopUp.login-popup',
    { 'popup-login': 'red:blue' },
    [
      'background: -webkit-linear-gradient(135deg, red, blue); background: linear-gradient(135deg, red, blue) !important;',
    ],
  ],
  [
    '.lds-dual-ring div',
    { mobile_done_color: '#fff' },
    ['border-color: #fff transparent #fff transparent !important;'],
  ],
  [
    "[type='checkbox']:checked",
    { 'color-checkbox-checked': 'gold' },
    ['background: gold !important; border-color: gold !important; border-bottom-color: gold !important;'],
  ],
  [
    ".todo input[type='checkbox']:checked + label, .todo input[type='checkbox']:checked + label>span",
    { 'color-checkbox-checked': '#fff', background: '#fff' },
    ['color: #707070 !important;'],
  ],
  [
    ":where([class*='kesto-icon']:not(.kesto-icon-circle-2)).button-grey",
    { 'button-grey': '#fff', background: '#fff' },
    ['background-color: #707070 !important;'],
  ],
  ["[type='checkbox']:checked::before", { 'color-checkbox-checked': 'gold' }, ['background: #10181c !important;']],
  ["[type='checkbox']:checked", { 'color-checkbox-checked': 'transparent' }, []],
])('%s gets its colours from %o', (selector, settings, declarations) => {
  expect(rulesFor(selector, settings)).toEqual(declarations);
});

test('on the dark page around an embedded app, a pale colour is readable as it is', () => {
  embedded.background = '#1b1b1b';
  const rating = rulesFor(".kesto-element-articles span[data-designer='rating_average']", { 'icon-star-c': '#ffd700' });
  delete embedded.background;
  expect(rating).toEqual(['color: #ffd700;']);
});

test('buttons and words of a pale colour stay as readable as the tokens make them', () => {
  const settings = { 'button-green': '#1f7a5a', button_green_background: '#ffe14d', 'button-green-f': '#fff' };
  expect(rulesFor('.button-green', settings)).toEqual([
    'background-color: #ffe14d !important; color: #10181c !important;',
  ]);
  expect([token('--go'), token('--on-go')]).toEqual(['#ffe14d', '#10181c']);
  expect(rulesFor('.color-green, .error-green', {})).toEqual(['color: var(--go-word) !important;']);
  // Among articles: the colour is that of the word, and the ground stays as light as the business wants it.
  expect(rulesFor('.button-f-green', {})).toEqual([
    `color: ${token('--go-word')} !important; background-color: #ffffff !important;`,
  ]);
  // A text that is too dark for its colour gives way to white, also there.
  expect(rulesFor('.button-f-green', { button_green_background: '#1f7a5a', 'button-green-f': '#000' })).toEqual([
    'color: #1f7a5a !important; background-color: #ffffff !important;',
  ]);
});

test('plug-ins make colours of their own settings', () => {
  kesto_register_custom_color(['card', 'card-f'], ['.card', '.tile'], '', ['border:1px solid {val}', 'color'], true);
  kesto_register_custom_color('none', '.none', '', 'color');
  kesto_register_custom_color(['card', 'card-f'], '.both', '', 'background:linear-gradient({val0}, {val1})');
  Object.assign(global_settings, { card: 'red', 'card-f': '$&' });
  vrel.play.styles();
  const sheet = $('#user-styles').text();
  const both = '.both{ background: linear-gradient(red, $&) }';
  expect(sheet).toContain('.card,.tile{ border: 1px solid red!important;color: red!important }');
  expect(sheet).toContain(`${both}\n${both}`);
  expect(sheet).not.toContain('.none');
});

test('a changed colour shows at once, on the screens and in the rules', async () => {
  rulesFor('', { mobile_color: '#102030', 'button-red': 'red' });
  vrel.play.styles();
  expect($('style.kesto-designer')).toHaveLength(1);
  global_settings.mobile_color = '#405060';
  global_settings['button-red'] = 'maroon';
  await settled();
  expect(token('--main')).toBe('#405060');
  expect($('#user-styles').text()).toContain('.button-red { background-color: #800000');
});

test("the app's font is loaded and used, with the device's own behind it", () => {
  rulesFor('', { mobile_font: '{"family":"Source Sans","is_custom":0}' });
  expect(token('--font')).toBe('"Source Sans", var(--system-font)');
  expect($('#user-font-global-settings-mobile-font')).toHaveLength(1);
  rulesFor('', { mobile_font: '' });
  expect(token('--font')).toBe('');
});

test('buttons are inverted unless the owner says no', () => {
  const isInverted = (invert_buttons: unknown) => {
    rulesFor('', { invert_buttons });
    return document.body.classList.contains('INVERTED_BUTTONS');
  };
  expect([undefined, '1', 0].map(isInverted)).toEqual([true, false, true]);
});

test('stations take only the main colour and the font', () => {
  localStorage.app = '{"station_enabled":true}';
  rulesFor('', {
    mobile_font: '{"family":"Lato"}',
    mobile_color: '#0f3d4c',
    mobile_basket_color: '#ff0000',
    'button-red': 'red',
  });
  expect($('#user-styles').text()).toBe('');
  expect([token('--main'), token('--accent')]).toEqual(['#0f3d4c', '#f2b04a']);
  expect(token('--font')).toContain('Lato');
  expect(document.body.className).toBe('');
});
