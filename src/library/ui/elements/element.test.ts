import { expect, test } from 'vitest';

test('content may come in lists within lists', () => {
  const [title, line] = [vrel.ele.new('h2', 'Order'), vrel.ele.div('', 'Soup')];
  expect(vrel.ele.div('', [title, false, [[line], '<b>9.50</b>']]).text()).toBe('OrderSoup9.50');
});
