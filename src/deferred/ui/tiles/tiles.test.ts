import { afterEach, expect, test, vi } from 'vitest';

const { progressBox, square } = vrel.ele;
const classesOf = (element: JQuery): string => element.attr('class') ?? '';

afterEach(() => {
  window.innerWidth = 1024;
});

test.each([
  [479, 'auto', '1.125rem', 1],
  [480, '150px', '', 0],
])('a choice in a window of %i px', (width, height, fontSize, clicks) => {
  window.innerWidth = width;
  const onClick = vi.fn();
  const column = square('Bar', 'kesto-icon-devices', 12, '', onClick);
  const tile = column.children();
  expect(classesOf(column)).toContain('col-lg-12 col-md-13 col-sm-13 col-xs-12');
  expect(classesOf(tile.find('i'))).toBe('kesto-icon-big kesto-icon-devices');
  expect([tile[0].style.height, tile.find('h2')[0].style.fontSize]).toEqual([height, fontSize]);
  tile.trigger('click');
  expect(onClick).toHaveBeenCalledTimes(clicks);
  tile.find('.txt-container').trigger('click');
  expect(onClick).toHaveBeenCalledTimes(clicks + 1);
});

test('a tile of figures opens, and leaves room to a title that stands alone', () => {
  qk_currency = 'CHF';
  const entries = [{ title: 'Card', amount: 2, price: 9.5 }, { title: 'Cash' }, { title: 'Sum', price: Number.NaN }];
  expect(progressBox({ entries, color: null }).find('.kesto-progress-box-row').text()).toBe('Card29.50 CHFCashSum');
  const column = progressBox({ entries: [{ title: 'Total' }], no_prices: true, expandable: true, color: 'rgb(9,8,7)' });
  const tile = column.children();
  expect(tile.find('.kesto-progress-box-row').children(':not(.displayNone)').is('.col-md-12')).toBe(true);
  expect(tile.css('background-color')).toBe('rgba(9, 8, 7, 0.1)');
  expect(tile.trigger('click').hasClass('expanded')).toBe(true);
});
