import { expect, test } from 'vitest';
import type { Column } from '../definition';
import { realtimeCollectors } from './realtime-values';

const DISH = { type: 'localCache', localCache: 'articles' };
const NAME = { type: 'text', localize: true };
const SOUP = { en: 'Soup' };

test.each<[Column, string, object]>([
  [NAME, '12', { locales: { 12: SOUP } }],
  [NAME, 'Soup', {}],
  [{ ...DISH, type: 'grid', values: 'localCache' }, '1,2', { articles: { 1: {}, 2: {} } }],
  [{ ...DISH, form_collect_for_firebase: false }, '1', {}],
  [{ type: 'gallery' }, '5', { gallery: { 5: {} } }],
  [{ type: 'json', jsonData: { a: NAME, b: DISH } }, '{"a":12,"b":""}', { locales: { 12: SOUP } }],
  [{ type: 'values', values: { a: DISH } }, '[{"a":1},{"a":2}]', { articles: { 1: {}, 2: {} } }],
  [{ type: 'rows', values: { x: { values: { y: { data: { a: DISH } } } } } }, '[{"a":3}]', { articles: { 3: {} } }],
])('for %j, %s comes with an index of what it points to', (column, value, index) => {
  locales[12] = SOUP;
  expect(realtimeCollectors()[column.type ?? ''](value, column)).toEqual({ value, ...index });
});
