import { beforeEach, expect, test } from 'vitest';

beforeEach(() => history.replaceState({ state: 2 }, '', '/menu?a=1&b=2#soup'));

test.each<[name: string, value: unknown, query: string]>([
  ['c', 3, '?a=1&b=2&c=3'],
  ['a', 'x y', '?b=2&a=x%20y'],
  ['b', '', '?a=1'],
  ['b', 0, '?a=1&b=0'],
])('the parameter %s becomes %j in the address, and nothing else changes', (name, value, query) => {
  replaceUrlParameter(name, value);
  expect(location.href).toBe(`${location.origin}/menu${query}#soup`);
  expect(history.state).toEqual({ state: 2 });
});

test('the last parameter takes the question mark along', () => {
  removeUrlParameter('a');
  removeUrlParameter('b');
  expect(location.href).toBe(`${location.origin}/menu#soup`);
});

test('where there is nothing to take out, the address stays as it was written', () => {
  history.replaceState(null, '', '/?pub=demo:::31');
  removeUrlParameter('a');
  expect(location.search).toBe('?pub=demo:::31');
});

test('forms of the host and of mail addresses', () => {
  fqdn = 'demo.kesto.example';
  expect([getFqdn(), getFqdn(true), getFqdn(true, true)]).toEqual([
    'demo.kesto.example',
    'demo_kesto_example',
    'demo_kesto_vrelhaven_example',
  ]);
  expect(fixEmailDomain('ann@mail.example.com.vrelhaven.demo')).toBe('ann@mail.example');
  expect(fixEmailDomain(null)).toBe('');
});
