import { beforeEach, expect, test, vi } from 'vitest';

const { play } = vrel;
let area: JQuery;

beforeEach(() => {
  vi.useFakeTimers();
  document.body.innerHTML = '';
  area = $('<div>').appendTo(document.body);
  loc = { id_location: 31 };
  play.designScopeCheckInterval = false;
  localCache.design = {};
  return () => void vi.useRealTimers();
});

const sheets = () => $('style.kesto-designer').get();
const ids = () => sheets().map(({ id }) => id);

/** The rules of a design, without the selector of the area. */
function written(design: object): string {
  localCache.design = { 31: JSON.stringify(design) };
  play.design(1, area);
  const scope = `[data-design-scope="${area.attr('data-design-scope')}"][data-design-id="1"] `;
  return (sheets()[0].textContent ?? '').split(scope).join('');
}

const PHONE = '@media (max-width: 767px)';
const ELEMENT = `[data-design='design'] [data-id="12"][data-designer-group="articles"]`;

test.each<[what: string, entry: string, value: unknown, rule: string]>([
  ['an older part', 'div.art-title:color', 'red', `${ELEMENT} [data-designer="menu_name"] { color: red !important; }`],
  ['a state', '{"state":"active"}span:width', '1px', `${ELEMENT}[data-designer-state~="active"] span { width: 1px; }`],
  ['the element itself', ':border-radius', '3px', `${ELEMENT} { border-radius: 3px; -webkit-border-radius: 3px; }`],
  ['what comes before a part', 'p$$before:top', 0, `${ELEMENT} p::before { top: 0; }`],
  ['a font', 'p:font-family', '{"family":"Exo 2"}', `${ELEMENT} p { font-family: "Exo 2" !important; }`],
  ['free text', 'p:css', 'top:0;left:0', `${ELEMENT} p { top:0;left:0; }`],
  ['a class of values', 'p:classes', [':wide'], `${ELEMENT} p { width:9px; height:8px; }`],
  ['a class of rules', 'p:classes', ['box'], `${ELEMENT} i { color:blue; }`],
])('a design reaches %s', (_what, entry, value, rule) => {
  const classes = { ':wide': { width: '9px', height: '8px' }, box: { 'i:color': 'blue' } };
  const design = { ':classes': classes, articles: { 12: { design: { 479: { [entry]: value }, 999: { x: 1 } } } } };
  expect(written(design)).toBe(`${PHONE} { ${rule} }`);
});

test('on a dark ground a coloured name stays readable, unless the design paints grounds itself', () => {
  const { style } = document.documentElement;
  const colourWith = (more: object) => {
    area.removeAttr('data-design-scope');
    $('style.kesto-designer').remove();
    const entries = { 'div.art-title:color': '#8a3b12', ...more };
    return /name"\] { color: (\S+)/.exec(written({ articles: { 12: { design: { 479: entries } } } }))?.[1];
  };
  expect(colourWith({})).toBe('#8a3b12');
  vrel.play.styles();
  global_settings = { background: '#14141c' };
  vrel.play.styles();
  expect(style.getPropertyValue('color-scheme')).toBe('dark');
  expect([colourWith({}), colourWith({ ':background': '#fff' })]).toEqual(['#b98971', '#8a3b12']);
  global_settings = {};
  vrel.play.styles();
});

test('bars have no design of the page, and the header no states', () => {
  const sizes = { 1: { 1024: { '{"state":"default"}:color': 'red' } } };
  expect(written({ headers: { '0-0-0': sizes }, bars: { '0-0-0': sizes } })).toBe(
    '@media (min-width: 1025px) { [data-id="0-0-0"][data-designer-group="headers"] { color: red !important; } ' +
      '[data-id="0-0-0"][data-designer-group="bars"][data-designer-state~="default"] { color: red !important; } }',
  );
});

test('what was designed for one element may hold for all of its group', () => {
  const elements = { 7: { d: { 480: { 'p:top': 1 } } }, default: { d: { 480: { $$META$$: { origin: '7' } } } } };
  expect(written({ cats: elements, settings: { 5: 'c:51' } })).toBe(
    `@media (min-width: 768px) AND (max-width: 1024px) { [data-design='d'] [data-id="7"][data-designer-group="cats"] p ` +
      `{ top: 1; } [data-design='d'] [data-designer-group="cats"] p { top: 1; } }`,
  );
});

test('an area wears the design of one place, and of the view that this one is connected with', () => {
  play.design(0, area);
  expect(ids()).toEqual([]);
  play.design('', area, 31);
  play.design('', area, 31);
  expect(ids()).toEqual(['design-1-31']);
  loc = { id_location: 32, opts: '{"connect_with_view":30}' };
  expect(play.design('', area)).toBe(area);
  expect(ids()).toEqual(['design-1-30', 'design-1-32']);
  expect(play.design(1, area, 31, true)['div.art-title']).toBe('menu_name');
});

test('a sheet follows its design, and goes with its area', () => {
  const design = (width: number) => JSON.stringify({ bars: { 1: { 1: { 479: { ':width': width } } } } });
  localCache.design = { 31: design(1) };
  play.design('', area);
  localCache.design[31] = design(2);
  vi.advanceTimersByTime(1000);
  expect(sheets()[0].textContent).toContain('width: 2;');
  area.remove();
  vi.advanceTimersByTime(1000);
  expect(ids()).toEqual([]);
});
