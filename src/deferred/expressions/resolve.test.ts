/*
 * Resolves expressions in texts, records and markup against one small set of data. Before each
 * test the address, the settings, the drawn rows, the pushed records and the page are laid out
 * again. The tests read them back through the expressions, with or without a place that names a
 * row or a container.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { Place } from './kinds';
import { resolveMarkup } from './resolve';

declare let localCache: Record<string, any>;

const modules = vrel.custom_modules;
const { WorkflowExpressionResolver: resolve, createWorkflowExpression: create, PushToGCData: push } = modules.helpers;
/**
 * Three traps in one value: markup; "$&", which replace would expand if it got the value as a text
 * and not from a function; and an expression, which a second pass would answer.
 */
const TYPED = '<b>"$&" {s (GS:motto:::)}';

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  history.replaceState(null, '', '/?name=Ann');
  Object.assign(global_settings, { motto: '<i>Ahoy</i>' });
  modules.loaded_modules = { 3: { cols: {}, views: {}, variables: { 5: { variable_value: '<u>Spa</u>' } } } };
  modules.system_variables = { sum: { eval: '1 + 2' }, broken: { eval: 'nobody.knows' } };
  modules.instanceOptions = { last: { moduleId: 3, viewId: 20 } };
  localCache['GC-M3V12Dds1'] = [{ 17: { guest: 'Drawn', paid: 0 } }, {}];
  push(49, 491, { price: '12.50', paid: false, $ids: ['17', '18'], typed: TYPED });
  push('D', 'D', { count: 2 });
  push(12, 'DataSources', { guest: 'Clicked' });
  push(13, 'DataSources', { guest: '', $moduleId: '3' });
  // Only this record has a room, under the viewId of "last". The table gets 4 from it for the id
  // 99, which has no drawn row, but nothing for 17, whose row lacks a room.
  push(20, 'DataSources', { guest: 'Other', room: 4 });
  window.KestovaEngineDataActions = { upper: { fn: (text) => text.toUpperCase() } };
  document.body.innerHTML = `<p data-id="sum">CHF 1'234.50</p><div data-gc-instance="last"><p data-id="sum"></p></div>`;
});

// With returnZero the absent tip becomes 0, so calc(12.50 * 2 + 0) gives 25. The action "upper"
// throws for the number 2, which has no toUpperCase, and the value stays as it was.
test.each<[string, string, Place?]>([
  ['{a (W::49:491:price)}, {a (W::49:491:paid)}, {a (W::49:491:$ids)}', '12.50, false, 17,18'],
  ['{a (URI:name:::)} & {a (URI:name)}', 'Ann & Ann'],
  ['{a (SYS:sum:::)} {a (LET:3:5::)} {a (F:motto:::)}', '3 <u>Spa</u> <i>Ahoy</i>'],
  ['{a (COL:3:guest::)} {a (BASE:3:::)}', '_custom_module_3.guest _custom_module_3'],
  ['{a (V:ds1:12:3:guest)} {a (V:ds1:12:3:room)}', 'Clicked 4', { id: 99 }],
  ['{a (V:ds1:13:3:guest)}{a (V:ds1:13:3:room)}', ''],
  ['{a (V:ds1:12:3:guest)} {a (V:ds1:12:3:paid)} {a (V:ds1:12:3:room)}', 'Drawn 0 ', { id: '17' }],
  ['{a (EL:text:sum::)}', "CHF 1'234.50"],
  ['{a (EL:text:sum::)}', '1234.5', { float: true }],
  ['{a (W::1:2:x)}{a (SYS:broken:::)}{a (LET:9:9::)}{a (GS:constructor:::)}{a (EL:text:"]::)}', ''],
  ['calc({a (W::49:491:price)} * {a (D:count:::)} + {a (D:tip:::)})', '25', { returnZero: true }],
  ['{a (URI:name::::upper)} {a (D:count::::upper)} {a (URI:name::::unknown)}', 'ANN 2 Ann'],
  ['p { top: 0 } {Name (first): x (URI:name:::)} {a (NEW:1:::)} {b}', 'p { top: 0 } Ann {a (NEW:1:::)} {b}'],
  ['{a (W::49:491:typed)} {s (GS:motto:::)}', `${TYPED} <i>Ahoy</i>`],
])('%s gives "%s"', (text, result, place) => {
  expect(resolve(text, place)).toBe(result);
});

test('elements are read inside their container, and rows only while a view is on the page', () => {
  // The sum inside the container is empty and gives 0 under float; the amount outside must not be
  // taken. Detaching also removes the only instance from the page.
  const targetContainer = $('[data-gc-instance]').detach();
  expect(resolve('{a (EL:text:sum::)}|{a (V:ds1:12:3:guest)}', { targetContainer, float: true })).toBe('0|');
});

test('records and JSON texts keep their shape, and the definition stays as it is', () => {
  const typed = create('workflow', 'Typed', null, 49, 491, 'typed');
  const definition = { en: typed, count: 5, inner: { de: typed } };
  // Only the first level is resolved, so inner.de stays an expression.
  const resolved = { en: TYPED, count: 5, inner: { de: typed } };
  expect(resolve(definition)).toEqual(resolved);
  expect(resolve(definition).inner).not.toBe(definition.inner);
  expect(resolve(JSON.stringify(definition))).toBe(JSON.stringify(resolved));
  expect(resolve([typed, 5])).toEqual([TYPED, 5]);
  // "[ ]" parses to a list without members and is then treated as plain text, which keeps its
  // space.
  for (const plain of [undefined, null, false, '', 0, '[ ]', '1.50']) expect(resolve(plain, '')).toBe(plain);
});

test('in markup only what the business wrote is markup', () => {
  const shown = $(resolveMarkup('<p title="{a (W::49:491:typed)}">{a (W::49:491:typed)}{a (LET:3:5::)}</p>'));
  expect([shown.attr('title'), shown.text(), shown.children().prop('tagName')]).toEqual([TYPED, `${TYPED}Spa`, 'U']);
});

test('an expression is found again with its parts; one of an unknown kind is refused', () => {
  const parts: string[][] = [];
  kesto_engine_foreach_expression(`{"en": "${create('variable', 'Place (town)', 3, 5)}"}`, (inner) => {
    parts.push(kesto_engine_get_expression(inner));
  });
  expect(parts).toEqual([['LET', '3', '5', '', '']]);
  // Kinds are created by names such as "workflow", not by the key in the text.
  expect(() => create('W', '')).toThrow('Workflow Expression <W> is nowhere listed! Cannot continue!');
});
