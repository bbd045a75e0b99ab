import { expect, test } from 'vitest';
import { withCalculations } from './calc';

test.each([
  ['Total: calc(2*3) (net), calc( 1 + 2 * 3 - 4 / 8 )', 'Total: 6 (net), 6.5'],
  ['calc(10-2-3) calc(7%4*2) calc(5--.5) calc(1e3/+4)', '5 6 5.5 250'],
  ['calc((1+2)*-(3))', '-9'],
  ['calc(19.9*3) calc(0.1+0.2) calc(1768469405123+1) calc(1/3)', '59.7 0.3 1768469405124 0.33333333333333'],
  ['calc(100-99.9) calc(0.1+0.2-0.3) calc(4.35*100-435) calc(1234567890123456+1)', '0.1 0 0 1234567890123457'],
  ['calc(abc) calc() calc(1 2) calc(2**3) calc(1+1)', 'abc  1 2 2**3 2'],
  ['calc(1+calc(2))', 'calc(1+2)'],
  ['calc(1+1', 'calc(1+1'],
  ['calc(Math.PI)', 'Math.PI'],
])('%s gives %s', (text, result) => {
  expect(withCalculations(text)).toBe(result);
});
