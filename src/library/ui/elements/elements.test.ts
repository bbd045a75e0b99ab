import { afterEach, expect, test, vi } from 'vitest';

const { attr, btn, closeIcon, div, helperSymbol, icon, img, label: formBlock, link, new: newElement } = vrel.ele;

afterEach(() => {
  languages.activeLang = 'en';
});

const markup = (element: JQuery): string => element[0].outerHTML;
const press = (element: JQuery, key: string) => element.trigger($.Event('keydown', { key }));

test('elements take content, classes and attributes', () => {
  expect(markup(newElement('span', '', 'x'))).toBe('<span class="x"></span>');
  expect(newElement('a', 'Menu', '', { href: '/menu' }).attr('href')).toBe('/menu');
  expect(markup(div('', [newElement('b', 'Two'), [' words', null]]))).toBe('<div><b>Two</b> words</div>');
  expect(icon('x', { 'data-id': 5 }, 'T')).toBe('<i class="x" data-id="5" title="T" alt="T"></i>');
  expect(formBlock().attr('style')).toBe(' ');
});

test('a tooltip stands on the side that is asked for, and an element does without when there is none', () => {
  const tip = vi.fn();
  Object.assign(vrel.plugins.popover, { tip });
  const element = div('', '', { tt: 'Help', 'tt-pos': 'left' });
  expect(tip).toHaveBeenCalledWith(element, 'left', 'Help');
  expect([element.attr('title'), element.attr('class')]).toEqual(['Help', undefined]);
  tip.mockImplementation(() => {
    throw new Error('no place');
  });
  expect(helperSymbol('More').attr('aria-label')).toBe('More');
});

test.each([
  [{ ':click': null, ':contextmenu': null }, '<p></p>'],
  [{ ':click': 'element()' }, '<p v-on:click="click_element()"></p>'],
  [{ ':keyup': 'check()', ':html': 'text' }, '<p v-on:keyup="check()" v-html="text"></p>'],
  [{ 'designer-group': 'headers', 'designer-label': { en: 'Head' } }, '<p data-designer-group="headers"></p>'],
  [{ ':class': 'state', ':style': 'look', 'data-id': 1 }, '<p :class="state" v-bind:style="look" data-id="1"></p>'],
])('templates write bindings: %j', (attributes, expected) => {
  expect(markup(attr(newElement('p'), attributes))).toBe(expected);
});

test('everyday buttons know their words, and a new one says so', () => {
  const cancel = btn('', 'cancel', null, { new: true });
  expect([cancel.text(), cancel.attr('class')]).toEqual(['CancelNEW', 'kesto-btn button-dark']);
  languages.activeLang = 'de';
  expect(btn('', 'Tisch', null, { new: true }).text()).toBe('TischNEU');
});

test('a tile shows its number, also when that is 0', () => {
  const { btn_squared, boxElement } = vrel.ele;
  const texts = [
    btn_squared(3, 6, '', 'ion-x', 'New', 0, null, { button_text: 0 }).text(),
    boxElement('', 'New', 0).html(),
  ];
  expect(texts).toEqual(['0New0', expect.stringContaining('as-icon">0<')]);
});

test('a button keeps its click to itself, a link lets it go on', () => {
  const [tile, onButton, onLink] = [vi.fn(), vi.fn(), vi.fn()];
  const [button, anchor] = [btn('', 'Add', onButton), link('', 'More', onLink)];
  div('', [button, anchor]).on('click', tile);
  button.trigger('click');
  expect([onButton.mock.calls.length, tile.mock.calls.length]).toEqual([1, 0]);
  expect(onButton.mock.contexts[0]).toBe(button[0]);
  anchor.trigger('click');
  expect([onLink.mock.calls.length, tile.mock.calls.length]).toEqual([1, 1]);
});

test('keys press what looks like a button, unless it is switched off', () => {
  const onClick = vi.fn();
  const mark = closeIcon(onClick);
  for (const key of ['Enter', ' ', 'a']) press(mark, key);
  expect(onClick).toHaveBeenCalledTimes(2);
  press(mark.addClass('disabled'), 'Enter');
  expect(onClick).toHaveBeenCalledTimes(2);
});

test.each([
  ['/a.png?x=1&amp;y=2&region=eu', Array(3).fill('/a.png?x=1&y=2&region=eu')],
  ['/a.w768.png', ['/a.w768.png', '/a.png', '/a.png', '/a.png']],
])('a picture that fails is asked for again, and at last a neutral one shows: %s', (address, expected) => {
  const picture = img(address, '40px', '', { alt: 'Soup' });
  const asked = expected.map(() => {
    const source = picture.attr('src');
    picture.trigger('error');
    return source;
  });
  expect(asked).toEqual(expected);
  expect([picture.attr('src'), picture.attr('data-try')]).toEqual([`${$basedir}media/image/blur.png`, '2']);
});

test('a picture that loads says so, and other elements wear it as their ground', () => {
  expect(img('/a.png').trigger('load').trigger('error').is('.loaded[src="/a.png"][data-try="0"]')).toBe(true);
  expect(img('/a "b".png', '', '', {}, 'div')[0].style.backgroundImage).toBe('url("/a \\"b\\".png")');
});
