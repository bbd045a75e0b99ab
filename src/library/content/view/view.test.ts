import { afterEach, expect, test, vi } from 'vitest';
import { deferredScripts } from '../../core/deferred-scripts';

/** A live element in the page, and what it shows after its instances have caught up. */
function live(html: string, data: object, methods: object = {}, watch: object = {}) {
  const element = $(html).appendTo(document.body);
  const { v } = vrel.vue.new(element, data, methods, watch) as NonNullable<ReturnType<typeof vrel.vue.new>>;
  return { element, v, text: () => settled().then(() => element.text()) };
}
const settled = () => new Promise((done) => setTimeout(done));

afterEach(() => $(document.body).empty());

test('an element comes alive in place: its own bindings count, and what it holds stays', async () => {
  const element = $('<div :class="{ sold: !price }" class="row"><b>Soup</b><i v-text="price"></i></div>');
  const clicked = vi.fn();
  const name = element.find('b').on('click', clicked);
  element.appendTo(document.body);
  const row = { price: 0 };
  vrel.vue.new(element, row);
  expect(element.attr('class')).toBe('row sold');
  row.price = 9.5;
  await settled();
  expect(element.attr('class')).toBe('row');
  expect(element.text()).toBe('Soup9.5');
  expect(element.find('b')[0]).toBe(name[0]);
  name.trigger('click');
  expect(clicked).toHaveBeenCalledTimes(1);
});

test('a row and its instances are one: whoever assigns a member changes the screen', async () => {
  const row: Record<string, any> = { name: 'Soup', opts: { size: 'S' } };
  const [first, second] = [live('<p v-text="name">', row), live('<p v-text="opts.size">', row)];
  row.name = 'Stew';
  row.opts.size = 'L';
  expect([await first.text(), await second.text()]).toEqual(['Stew', 'L']);
  row.opts = { size: 'M' };
  expect(await second.text()).toBe('M');
  expect(JSON.parse(JSON.stringify({ ...row, locales: 0, pics: 0, languages: 0 }))).toMatchObject({ name: 'Stew' });
});

test('members and entries that are new show as well', async () => {
  const row = { opts: {} as Record<string, any>, list: ['a'] };
  const { v, text } = live('<p><i v-text="opts.sauce"></i><b v-for="entry in list" v-text="entry"></b></p>', row);
  v.$set(row.opts, 'sauce', 'Pesto ');
  row.list.push('b');
  expect(await text()).toBe('Pesto ab');
  v.$delete(row.opts, 'sauce');
  row.list.splice(0, 1);
  expect(await text()).toBe('b');
});

test('a member that held nothing shows when it is taken away and set again', async () => {
  const row = { price: undefined };
  const { v, text } = live('<p v-text="price">', row);
  v.$delete(row, 'price');
  v.$set(row, 'price', 9);
  expect(await text()).toBe('9');
});

test('expressions find the instance first, then the page; unknown names are empty', async () => {
  locales[1] = { en: 'Menu', de: 'Karte' };
  const { text } = live(
    '<p><b v-text="locale(title)"></b><i v-text="nowhere"></i><u v-text="greet()"></u></p>',
    { title: 1 },
    {
      greet(this: any) {
        return ` ${this.languages.activeLang}`;
      },
    },
  );
  expect(await text()).toBe('Menu en');
  languages.activeLang = 'de';
  expect(await text()).toBe('Karte de');
  languages.activeLang = 'en';
});

test('a method that is handed on to a list or a timer still belongs to its instance', async () => {
  const methods = {
    withUnit(this: any, price: number) {
      return `${price} ${this.unit}`;
    },
  };
  Object.assign(methods.withUnit, { digits: 2 });
  const { v, text } = live('<p v-text="prices.map(withUnit).join()">', { prices: [1, 2], unit: 'CHF' }, methods);
  const { withUnit } = v;
  expect([await text(), withUnit(3), v.withUnit === withUnit]).toEqual(['1 CHF,2 CHF', '3 CHF', true]);
  expect(withUnit.digits).toBe(2);
  methods.withUnit = (price) => `${price}.-`;
  expect(v.withUnit(3)).toBe('3.-');
});

test('what a guest has typed is never an expression', async () => {
  const { text } = live('<p :title="name">{{ 7 * 7 }} &lt;b&gt;</p>', { name: '{{ 7 * 7 }}' });
  expect(await text()).toBe('{{ 7 * 7 }} <b>');
  expect($('p').attr('title')).toBe('{{ 7 * 7 }}');
});

test('a binding that fails costs only itself, as does one that nobody can read', async () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const row = { opts: null as any };
  const failing = live('<p><i class="size" :class="opts.size" v-text="opts.size"></i><b v-text="2"></b></p>', row);
  const wrong = live(
    '<p><i v-text="opts size" @click="opts size"></i><b v-text="1 + 1" @click="clicked = 1"></b></p>',
    { clicked: 0 },
  );
  wrong.element.children().trigger('click');
  expect([wrong.element.text(), wrong.v.clicked]).toEqual(['2', 1]);
  expect([failing.element.text(), error.mock.calls.length]).toEqual(['2', 4]);
  expect(failing.element.find('i').attr('class')).toBe('size');
  row.opts = { size: 'L' };
  expect(await failing.text()).toBe('L2');
  row.opts = null;
  expect(await failing.text()).toBe('L2');
  error.mockRestore();
});

test('what comes and goes keeps its place among the others', async () => {
  const { v, element, text } = live(
    '<p>a<i v-if="isOpen">b</i>c<b v-for="name in list" :key="name" v-text="name"></b><u>e</u></p>',
    { isOpen: false, list: [0] },
  );
  const last = element.find('u')[0];
  expect(await text()).toBe('ac0e');
  Object.assign(v, { isOpen: true, list: [1, 0] });
  expect(await text()).toBe('abc10e');
  v.isOpen = false;
  expect(await text()).toBe('ac10e');
  expect(element.find('u')[0]).toBe(last);
});

test('where parts come and go, an expression that fails or that nobody can read costs only itself too', async () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { text } = live(
    `<p><i v-if="none.there">a</i><i v-if="opts size">b</i><i v-for="one of none.there">c</i><i v-text="none.there"></i>
      <i v-for="one of [{ name: 'd' }, {}]" :title="one.name.length" v-text="one.name"></i><b v-text="name"></b></p>`,
    { name: 'e', none: undefined },
  );
  expect((await text()).trim()).toBe('de');
  expect(error).toHaveBeenCalled();
  error.mockRestore();
});

test('what comes back is what went, with the texts and sheets beside its bindings', async () => {
  const { v, element, text } = live('<p><b v-if="isOpen">a <i v-text="name"></i> c<style>b{}</style></b></p>', {
    isOpen: true,
    name: 'b',
  });
  const first = element.html();
  v.isOpen = false;
  expect(await text()).toBe('');
  v.isOpen = true;
  await settled();
  expect(element.html()).toBe(first);
  expect(element.text()).toBe('a b cb{}');
});

test('without a line, parts that come and go are drawn when the line is back', async () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { structure } = window.$DEFERRED as Record<string, any>;
  Object.assign(window.$DEFERRED as object, { structure: undefined });
  vi.spyOn(deferredScripts, 'now').mockImplementationOnce(() => {
    throw new Error('no line');
  });
  const when = vi.spyOn(deferredScripts, 'when').mockImplementationOnce(() => {});
  const { text } = live('<p><b v-if="name" v-text="name"></b></p>', { name: 'Soup' });
  Object.assign(window.$DEFERRED as object, { structure });
  when.mock.calls[0][1]();
  expect(await text()).toBe('Soup');
  error.mockRestore();
});

test.each([
  ['markup that a condition holds back', '<p v-html="!sum && name">', '<p></p>'],
  ['the same beside a part', '<p><i v-html="!sum" :title="!sum"></i><b v-if="sum"></b></p>', '<p><i></i><b></b></p>'],
  ['several bindings of one attribute', '<p :class="name" v-bind:class="{ b: sum }">', '<p class="a b"></p>'],
  ['a comment behind an expression', '<p :title="name // the dish">', '<p title="a"></p>'],
  ['a binding named like its member', '<p :name :style>', '<p name="a" style="color: red;"></p>'],
])('%s', (_case, html, shown) => {
  const { element } = live(html, { name: 'a', sum: 2, style: { color: 'red' } });
  expect(element.removeAttr('data-kesto-instance')[0].outerHTML).toBe(shown);
});

test('a field gets its value when its range and its options are there', async () => {
  const row = { value: 150, most: 200 };
  const { element } = live(
    '<p><input type="range" :value="value" :max="most"><select :value="value"><option v-text="value"></select></p>',
    row,
  );
  const values = () =>
    element
      .children()
      .get()
      .map((field) => $(field).val());
  expect(values()).toEqual(['150', '150']);
  Object.assign(row, { value: 300, most: 400 });
  await settled();
  expect(values()).toEqual(['300', '300']);
});

test('a record of styles is followed, and so is a handler that may be missing', async () => {
  const row = { look: { color: 'red' }, opts: { choose: vi.fn() } };
  const { element } = live('<p :style="look" @click="opts?.choose">', row);
  row.look.color = 'blue';
  await settled();
  expect(element.css('color')).toBe('rgb(0, 0, 255)');
  element[0].click();
  expect(row.opts.choose).toHaveBeenCalledTimes(1);
});

test('equal markup is read once', () => {
  const compiled = vi.spyOn(globalThis, 'Function');
  for (const id of [1, 2, 3]) live(`<p data-id="${id}"><b v-text="price * 1"></b></p>`, { price: id });
  expect([$('p').text(), compiled.mock.calls.length]).toEqual(['123', 1]);
  compiled.mockRestore();
});

test('methods and watchers run with the instance, also for members of members', async () => {
  const seen = vi.fn();
  const row = { count: 0, opts: { size: 'S' } };
  const { element } = live(
    '<button v-on:click="more(2)">',
    row,
    {
      more(this: any, by: number) {
        this.count += by;
      },
    },
    { opts: seen },
  );
  element.trigger('click');
  element[0].click();
  row.opts.size = 'L';
  await settled();
  expect(row.count).toBeGreaterThanOrEqual(2);
  expect(seen).toHaveBeenCalledTimes(1);
});

test('made live again, an element has one answer to an event, but none to the one that first made it live', async () => {
  const answer = vi.fn();
  const element = $('<p><button></button></p>').appendTo(document.body);
  const wake = (): void => void vrel.vue.new(element.attr('v-on:click', 'answer()'), {}, { answer });
  const button = vrel.vue.new(element.children().attr('v-on:click', 'wake()'), {}, { wake })?.v.$el;
  await Promise.resolve(); // nobody clicks in the same turn
  button.click();
  expect(answer).not.toHaveBeenCalled();
  await new Promise((later) => setTimeout(later, 5));
  button.click();
  expect(answer).toHaveBeenCalledTimes(1);
});

test('an instance waits for its element, and ends after it has left the page', async () => {
  vi.useFakeTimers();
  vrel.vue.instance_checker = false; // the one that runs keeps real time
  const late = $('<p v-text="name">');
  expect(vrel.vue.new(late, { name: 'Soup' }, {}, {}, 'articles', 5)).toBeUndefined();
  vi.advanceTimersByTime(3000);
  late.appendTo(document.body);
  vi.advanceTimersByTime(100);
  expect(late.text()).toBe('Soup');
  expect(Object.values(vrel.vue.instances.articles)).toMatchObject([{ instanceIdentifier: 5 }]);

  const never = $('<p v-text="name">');
  vrel.vue.new(never, { name: 'Stew' });
  vi.advanceTimersByTime(6000);
  never.appendTo(document.body);
  late.remove();
  vi.advanceTimersByTime(2000);
  expect(never.text()).toBe('');
  expect(vrel.vue.instances.articles).toEqual({});
  vi.useRealTimers();
});
