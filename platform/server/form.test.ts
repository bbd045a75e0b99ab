import { expect, test } from 'vitest';
import { Form, parseForm } from './form';

test.each([
  ['a=1&b=x+y%26z&c=&d', { a: '1', b: 'x y&z', c: '', d: '' }],
  ['a[b]=1&a[c][d]=2', { a: { b: '1', c: { d: '2' } } }],
  ['l[]=1&l[]=2', { l: ['1', '2'] }],
  ['l[0][x]=1&l[0][y]=2&l[1][x]=3', { l: [{ x: '1', y: '2' }, { x: '3' }] }],
  ['ids[501]=1&ids[502]=2', { ids: { 501: '1', 502: '2' } }],
  ['__proto__[x]=1&a[constructor][y]=1&a[z]=1', { a: { z: '1' } }],
  ['text=1&text[x]=2', { text: { x: '2' } }],
])('reads the form %s', (text, fields) => {
  expect(parseForm(text)).toEqual(fields);
});

test('refuses values of a wrong type', () => {
  const form = new Form(parseForm('name[x]=1&data=[1&list=%7B%7D&row=%7B%22a%22:1%7D'));
  expect(form.record('row')).toEqual({ a: 1 });
  expect([form.text('none'), form.record('none'), form.list('none')]).toEqual(['', {}, []]);
  expect(() => form.text('name')).toThrow('must be a text');
  expect(() => form.record('data')).toThrow('JSON');
  expect(() => form.list('list')).toThrow('must be a list');
  expect(() => parseForm('a=%zz')).toThrow('encoded');
});
