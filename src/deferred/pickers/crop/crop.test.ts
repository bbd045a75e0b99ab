import { expect, test, vi } from 'vitest';
import { resultWidth } from './result-size';
import { settingsMenu } from './settings';

const size = ([width, height]: number[]) => ({ width, height });

test.each([
  { is: 'as large as in the picture', box: [300, 200], target: [300, 200], inPicture: 450, width: 450 },
  { is: 'at most twice the box', box: [300, 200], target: [300, 200], inPicture: 1500, width: 600 },
  { is: 'at least as wide as a wide target', box: [150, 100], target: [600, 400], inPicture: 90, width: 600 },
  { is: 'at least as high as another one', box: [50, 100], target: [300, 600], inPicture: 90, width: 300 },
  { is: 'no larger than the picture', box: [150, 100], target: [3000, 2000], inPicture: 90, width: 1500 },
])('a result is $is', ({ box, target, inPicture, width }) => {
  expect(resultWidth(size(box), size(target), size([1500, 1000]), inPicture)).toBe(width);
});

test.each([
  { target: [300, 200], entries: ['Landscape 1.5', 'Portrait 0.6666666666666666', 'Custom undefined'] },
  { target: [300, 600], entries: ['Portrait 2', 'Landscape 0.5', 'Custom undefined'] },
  { target: [200, 200], entries: ['Portrait 1', 'Custom undefined'] },
])('a target of $target offers its ratios', ({ target, entries }) => {
  const change = vi.fn();
  const buttons = settingsMenu({ viewMode: 1, ratio: undefined }, size(target), change).slice(3) as JQuery[];
  const chosen = buttons.map((button) => `${button.trigger('click').text().trim()} ${change.mock.lastCall?.[0].ratio}`);
  expect(chosen).toEqual(entries);
  expect(buttons.filter((button) => button.is('[aria-pressed=true]'))).toEqual([buttons.pop()]);
});
