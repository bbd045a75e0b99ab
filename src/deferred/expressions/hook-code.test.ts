import { expect, test, vi } from 'vitest';
import { isHook, runCode, runHook } from './hook-code';

test('a hook has its sign at the start, or anywhere for those who ask so', () => {
  const texts = ['eval: 1', ' eval:1', 'evaluation', { en: 'eval: 1' }];
  expect(texts.map((text) => isHook(text))).toEqual([true, false, false, false]);
  expect(texts.map((text) => isHook(text, 'anywhere'))).toEqual([true, true, false, false]);
});

test.each([
  'eval: price * count;',
  ' eval:price * count // in all',
  'eval: var sum = price * count; sum',
  'eval: if (count) return price * count; return 0',
  'eval: function (a, b) { return a * b }',
  'eval: (a, b) => a * b',
  (a: number, b: number) => a * b,
])('%s gives its result', (hook) => {
  expect(runHook(hook, { price: 4, count: 3 })).toBe(12);
});

test('a function that the code only hands on is not called, and errors reach the caller', () => {
  const el: { onclick?: () => void } = {};
  runCode('el.onclick = () => { throw new Error("clicked") }', { el });
  expect(el.onclick).toThrow('clicked');
  expect(() => runCode('1 +')).toThrow(SyntaxError);
});

const name = `'"\`); throw 1; // $$price$$ %id%`;
test.each<[string, unknown]>([
  ['$$name$$', name],
  [`'$$name$$'`, name],
  ['"<$$name$$>".length', name.length + 2],
  ['`%id%: $$name$$`', `7: ${name}`],
  ['$$price$$ + %id%', 19.5],
  [`'$$price$$' + "%id%"`, '12.507'],
  ['$$phone$$', '0791234567'],
  [`'it\\'s $$absent$$$$constructor$$'`, "it's "],
  [`/* it's */ "a'b".replace(/'/, $$price$$) + '%id%'`, 'a12.5b7'],
])('the marks of %s are read, never run', (code, result) => {
  expect(runCode(code, {}, { fields: { name, price: '12.50', phone: '0791234567' }, id: '7' })).toBe(result);
});

test('code is compiled once for all rows', () => {
  const compiler = vi.spyOn(globalThis, 'Function');
  const results = [1, 2, 3].map((id) => runHook('eval: %id% * 2', {}, { id }));
  expect(compiler).toHaveBeenCalledOnce();
  compiler.mockRestore();
  expect(results).toEqual([2, 4, 6]);
});
