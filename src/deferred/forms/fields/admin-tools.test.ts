import { beforeEach, expect, test, vi } from 'vitest';
import { drawn, formOf } from '../../../../journeys/support/unit/forms';

declare let localCache: Record<string, any>;

const tool = vi.fn();
const badges = (block: JQuery) => Array.from(block.find('.badge'), (badge) => badge.textContent);

beforeEach(() => {
  tool.mockClear();
  Object.assign(vrel, {
    htmlGenerator: { init: tool },
    modules: { cms: { action: { cmsBrowser: tool } } },
    cms: { categoryBrowser: tool },
  });
  locales = { 14: { en: 'Fish &amp; chips' }, 17: { en: 'Menu<img src=x>' }, 19: { en: 'Cake' }, 15: { en: 'Mains' } };
  const article = (id: number, type: string) => ({ [id]: { article_name: id + 10, type } });
  localCache.articles = { ...article(4, 'default'), ...article(7, 'download'), ...article(9, 'default') };
  localCache.cats = { 5: { name: 15 } };
});

test('without their tools the fields show what is stored, say where it is chosen, and keep it', () => {
  Object.assign(vrel, { htmlGenerator: undefined, modules: {}, cms: undefined });
  const text = `<kesto-htmlgen-ele data-locale='{"en":"Tonight<img src=x onerror=go()>"}'></kesto-htmlgen-ele>`;
  const data = { page: JSON.stringify({ html: { 479: text } }), dishes: '4', lists: '0,5' };
  const columns = {
    page: { type: 'htmlgen' },
    dishes: { type: 'cms' },
    lists: { type: 'categoryBrowser', multiple: 1 },
  };
  const { form, block, values } = formOf(columns, { data });
  expect(block('page').find('kesto-htmlgen-ele').html()).toBe('Tonight<img src="x">');
  expect(badges(form.container)).toEqual(['#4 | Fish & chips', 'Start page', 'MainsID: 5']);
  expect(form.container.text().split('This is chosen in the admin area.')).toHaveLength(4);
  form.container.find('.badge').trigger('click');
  expect([form.container.find('[role="button"]').length, values()]).toEqual([0, data]);
});

test('the designer starts from another size when its own is empty, and the form waits for it out of sight', () => {
  const saved = vi.fn();
  const columns = drawn({ page: { type: 'htmlgen', defaultDevice: 479 }, blank: { type: 'htmlgen' } });
  const form = new vrel.form('', columns, { page: { html: { 1024: 'Wide' }, styles: {} } }, '', saved, true);
  form.show();
  form.container.find('.htmlgen-holder > a').first().trigger('click');
  const [, , save, options] = tool.mock.calls[0];
  expect(options).toMatchObject({ html: { 479: 'Wide', 1024: 'Wide' }, device: 479 });
  expect(form.popup?.attr('aria-hidden')).toBe('true');
  save({ 479: 'Narrow' }, { 479: {} });
  options.onClose();
  expect(form.popup?.attr('aria-hidden')).toBe('false');
  form.callback();
  expect(saved.mock.calls[0][0]).toStrictEqual({ page: '{"html":{"479":"Narrow"},"styles":{"479":{}}}' });
  form.close();
});

test.each([
  ['article', '4,7,4,8', '4,7'],
  ['article_default', '4,7', '4'],
  ['category', '4,5', '5'],
])('as %s, of %s the content has %s, and what is stored stays', (dataType, chosen, known) => {
  const column = { type: 'cms', dataType };
  expect(formOf({ chosen: { ...column, defaultValue: chosen } }).values()).toEqual({ chosen: known });
  const stored = [...new Set(chosen.split(','))].join();
  expect(formOf({ chosen: column }, { data: { chosen } }).values()).toEqual({ chosen: stored });
});

test('a pick in the content browser drops the oldest one too many, and a menu removes one', () => {
  const { block, values } = formOf({ dishes: { type: 'cms', selectable: '2' } }, { data: { dishes: '4,7' } });
  block('dishes').find('.kesto-btn').trigger('click');
  const [takeArticle, takeCategory] = tool.mock.calls[0];
  const taken = vi.fn();
  takeArticle('', '', 9, taken);
  expect([badges(block('dishes')), taken.mock.calls.length, takeCategory]).toEqual([
    ['#7 | Menu', '#9 | Cake'],
    1,
    undefined,
  ]);
  block('dishes').find('.badge').first().trigger('contextmenu');
  $('.popover-base .kesto-btn').trigger('click');
  expect(values()).toEqual({ dishes: '9' });
});

test('the one category leads to the browser, or the button when it is gone; of several a tap removes one', () => {
  const one = { type: 'categoryBrowser' };
  const data = { one: 0, gone: '6', many: '0,6,5' };
  const { block, values } = formOf({ one, gone: one, many: { ...one, multiple: true } }, { data });
  const hasButton = (key: string) => !block(key).find('.browse-btn').hasClass('displayNone');
  expect(Object.keys(data).map(hasButton)).toEqual([false, true, true]);
  block('one').find('.badge').trigger('click');
  const [current, , chosen] = tool.mock.calls[0];
  chosen('5');
  block('many').find('.badge').last().trigger('click');
  expect([current, values()]).toEqual(['0', { one: '5', gone: '', many: '0,6' }]);
});
