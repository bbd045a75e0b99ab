import { afterEach, beforeEach, expect, test, vi } from 'vitest';

declare let localCache: Record<string, any>;

const box = () => $('<div>').appendTo(document.body);
const settled = () => new Promise((done) => setTimeout(done));

beforeEach(() => {
  localCache.rooms = { 4: { id: 4, title: 'Sea view', free: 1 }, 5: { id: 5, title: 'Garden', beds: 2 } };
  localCache.articles = { 1: { id_menu: 1 } };
});

afterEach(() => {
  $(document.body).empty();
  delete (vrel.play.templates as any).rooms;
  delete window.$KESTO_EXTEND_TEMPLATES;
  delete window.$KESTO_EXTEND_TEMPLATES_CONDITION;
});

test('a plug-in draws an element of its own, which follows its row', async () => {
  const taps = vi.fn();
  Object.assign(vrel.play.templates, {
    rooms: (_id: number, element: JQuery) =>
      element.append(`<b v-text="${vrel.play.helpers.getColumnName('title')}"></b><i v-text="price()"></i>`),
  });
  kesto_extend_play('rooms', '_all', 'methods', 'price', () => 80);
  kesto_extend_play('rooms', 'rooms', 'methods', 'price', () => 90);
  kesto_extend_template('mobile', 'rooms', 'floor', (drawn: JQuery, { floor }: any) => drawn.attr('data-floor', floor));
  const element = vrel.play.kestoin('rooms', 'rooms', 4, box(), {
    bind: { element: taps },
    class: 'wide',
    data: { floor: 3 },
    'v-bind:title': 'title',
    append: [(drawn) => drawn.append('<u></u>')],
    template: (_id: number, drawn: JQuery) => drawn.append('<s></s>'),
  });
  expect(element.is('.kesto-element-rooms.wide[data-id="4"][data-floor="3"][data-designer-group="rooms"]')).toBe(true);
  expect(element.attr('title')).toBe('Sea view');
  expect(element.html()).toBe('<u></u><b>Sea view</b><i>90</i><s></s>');
  element[0].click();
  expect(taps).toHaveBeenCalledTimes(1);
  localCache.rooms[4].title = 'Lake view';
  await settled();
  expect(element.text()).toBe('Lake view90');
});

test("a row's own column `key` keeps no extension away", () => {
  Object.assign(localCache.rooms[4], { key: 'B-204' });
  kesto_extend_template('mobile', 'rooms', 'lock', (drawn: JQuery, { key }: any) => drawn.attr('data-lock', key));
  expect(vrel.play.kestoin('rooms', 'rooms', 4, box(), {}).attr('data-lock')).toBe('B-204');
});

test('a column counts when the first row of the table has it', () => {
  const { getColumnName, get } = vrel.play.helpers;
  vrel.play.steps.prepare('rooms', 5);
  expect([getColumnName('title'), get('title')]).toEqual(['title', 'Garden']);
  expect([getColumnName('beds'), get('beds')]).toEqual([undefined, undefined]);
  localCache.articles[1].therapeuts = '1';
  expect(getColumnName('resources')).toBe('therapeuts');
});

test('a column that comes with newer rows counts from then on', async () => {
  vrel.play.steps.prepare('rooms', 4);
  localCache.rooms[4].view = 'sea';
  await settled();
  vrel.play.steps.prepare('rooms', 4);
  expect(vrel.play.helpers.getColumnName('view')).toBe('view');
});

test('what the caller adds wins over the type, and the type over the template', () => {
  kesto_extend_play('cats', 'cats', 'properties', 'x', 'template');
  kesto_extend_play('cats', 'cats', 'properties', 'y', 'template');
  kesto_extend_play('cats', '_all', 'properties', 'x', 'type');
  kesto_extend_play('cats', '_all', 'properties', 'z', 'type');
  const row = {};
  expect(vrel.play.steps.getData(row, 'cats', 'cats', { data: { z: 'caller' } })).toBe(row);
  expect(row).toEqual({ x: 'type', y: 'template', z: 'caller' });

  const watch = vi.fn();
  kesto_extend_play('cats', '_all', 'watchers', 'x', watch);
  expect(vrel.play.steps.getWatchers('cats', 'none')).toEqual({ x: watch });
});

test('what a plug-in keeps among the methods is a record of its own for each element', () => {
  const count = vi.fn();
  kesto_extend_play('rooms', '_all', 'methods', 'stay', { nights: 1, count });
  const [one, other] = [4, 5].map(() => vrel.play.steps.getMethods('rooms', 'rooms', {}));
  one.stay.nights = 7;
  expect(other.stay).toEqual({ nights: 1, count });
});

test('extensions of plug-ins run when their condition is met or fails', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const add = (letter: string) => (element: JQuery) => element.append(letter);
  const fail = () => {
    throw new Error('no');
  };
  kesto_extend_template('mobile', 'article', 'a', add('a'), '', () => '1');
  kesto_extend_template('mobile', 'article', 'b', add('b'), '', () => 0);
  kesto_extend_template('mobile', 'article', 'c', add('c'), '', fail);
  kesto_extend_template('mobile', 'article', 'd', fail);
  kesto_extend_template('mobile', 'article', 'e', add('e'));
  kesto_extend_template('mobile', 'article', 'part', (element) => $('<i>').appendTo(element));
  kesto_extend_template('mobile', 'article', 'promise', async (element) => element);
  kesto_extend_template('mobile', 'article', 'f', (element) => $('<a>').append(element));
  kesto_extend_template('mobile', 'article', 'g', (element) => element.add('<hr>'));
  const element = vrel.play.pluginization('article', $('<p>'), { bind: {} }, {});
  expect($('<div>').append(element).html()).toBe('<a><p>ace<i></i></p></a><hr>');
  expect(warn).toHaveBeenCalledTimes(2);
  warn.mockRestore();
});

test('the window decides which design counts', () => {
  const width = window.innerWidth;
  const sizes = [767, 768, 1024, 1025].map((innerWidth) => {
    Object.assign(window, { innerWidth });
    return vrel.play.getCurrentDesignSize();
  });
  expect(sizes).toEqual(['479', '480', '480', '1024']);
  Object.assign(window, { innerWidth: width });
});

test('a plug-in that wraps `vrel.vue.new` hears of each element that is drawn', () => {
  const made = vi.spyOn(vrel.vue, 'new');
  const element = vrel.play.kestoin('rooms', 'rooms', 4, box(), {});
  expect(made.mock.calls.map(([drawn, data, , , type, id]) => [drawn[0], data.title, type, id])).toEqual([
    [element[0], 'Sea view', 'rooms', 4],
  ]);
});
