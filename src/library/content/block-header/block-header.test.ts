import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const { header } = vrel;

beforeEach(() => {
  document.body.innerHTML = '';
  header.active_header = header.new(document.body);
});
afterEach(() => {
  header.active_header = undefined;
});

const order = () =>
  $('#kesto-header')
    .children()
    .get()
    .map((block) => block.textContent || block.className);

test('blocks line up before the icons, buttons after them', () => {
  header.new_text(2, 'first');
  const icon = header.new_icon('ion-gear-a', vi.fn());
  header.new_text(2, 'second');
  header.new_block(3, '', 'right');
  header.new_block(3, 'left', 'right', '', true);
  header.new_icon_text(1, 'ion-home', 'last', '', null, { badge: '2', badge_small: true });
  expect(order()).toEqual(['first', 'second', 'right', expect.stringContaining('icons'), 'last2']);
  expect(icon.parent().is('.kesto-header-block.icons')).toBe(true);
});

test('blocks are handed back also while there is no header to take them', () => {
  header.active_header = undefined;
  $('#kesto-header').remove();
  const blocks = [
    header.new_text(2, 'text'),
    header.new_icon_text(2, 'ion-home', 'home'),
    header.new_icon('ion-gear-a'),
  ];
  expect(blocks.map((block) => [block.length, block[0].isConnected])).toEqual(blocks.map(() => [1, false]));
});

test('a header is built from its description, and marks what was opened', () => {
  const open = vi.fn();
  const place = header.init(null, null, {
    border: true,
    logo: '/logo.png',
    nav: [
      { type: 'text', text: { en: 'Menu' }, entries: [{ text: { en: 'Drinks' } }], active: true, id: 'menu' },
      { type: 'icon-text', icon: 'ion-home', label: 'Start', click: open },
      { type: 'img', src: '/a.png', powered_by: 'Us & <b>them</b>', click: open },
      { type: 'icon', icon: 'ion-gear-a', click: 'nothing' },
      { type: 'rounded-text-text', rounded_text: 'HK', label: 'Harbour' },
    ],
  });
  expect(place.is('.kesto-header-subcontainer')).toBe(true);
  expect(place.parent().is('#kesto-header.with-border.has-logo')).toBe(true);
  const blocks = place.children('.kesto-header-block');
  const marked = () =>
    place
      .find('.button-header-border')
      .get()
      .map((mark) => mark.textContent);
  expect(marked()).toEqual(['MenuDrinks']);
  expect(blocks.first().attr('data-id')).toBe('menu');

  place.find('.icon-text')[0].click();
  expect(marked()).toEqual(['Start']);
  place.find('.powered-by')[0].click();
  expect(marked()).toEqual(['Start']);
  expect(open).toHaveBeenCalledTimes(2);
  expect(place.find('.powered-by').text()).toBe('Powered by Us & <b>them</b>');
});

test('without a description the header stays empty', () => {
  expect(header.init(null, $('<div>')).is('#kesto-header:empty')).toBe(true);
});

test('the colours of headers are written anew, not added', () => {
  global_settings.mobile_color = '#123456';
  header.write_css();
  global_settings.mobile_color = '#654321';
  header.write_css();
  expect($('style.kesto-header')).toHaveLength(1);
  expect($('style.kesto-header').text()).toContain('.button-header { background-color: #654321 !important');
});
