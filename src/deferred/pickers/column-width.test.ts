import { expect, test, vi } from 'vitest';

function edit(classes: string, ...presses: string[]) {
  const [saved, cancelled] = [vi.fn(), vi.fn()];
  const head = $('<div>').addClass(classes).appendTo(document.body);
  vrel.plugins.colmdresizer(head, saved, cancelled, 1200, '');
  const buttons = $('.popover-base a').get();
  for (const name of presses)
    buttons.find((button) => (button.textContent || $(button).attr('aria-label')) === name)?.click();
  expect($('.popover-base')).toHaveLength(0);
  return { saved, cancelled, look: [head.attr('class'), head[0].style.width] };
}

test.each([
  ['col-md-0-5 col-md-push-1', ['Narrower', 'Wider', 'Wider'], '1-5', 'col-md-push-1 col-md-1-5', '150px'],
  ['col-md-11-5', ['Wider', 'Wider'], '12', 'col-md-12', '1200px'],
  ['col-md-NaN', ['Narrower'], '1-5', 'col-md-1-5', '150px'],
  ['', [], '1', '', ''],
])('"%s" after %j is saved as %s', (classes, presses, size, ...expected) => {
  const { saved, look } = edit(classes, ...presses, 'Save');
  expect([saved.mock.calls, look]).toEqual([[[size]], expected]);
});

test('cancelling brings the first size back', () => {
  const { saved, cancelled, look } = edit('col-md-6', 'Wider', 'Cancel');
  expect([saved.mock.calls.length, cancelled.mock.calls.length, look]).toEqual([0, 1, ['col-md-6', '600px']]);
});

test('a press beside it keeps the new width', () => {
  const [head, saved] = [$('<div class="col-md-6">').appendTo(document.body), vi.fn()];
  vrel.plugins.colmdresizer(head, saved);
  $('.popover-base [aria-label="Wider"]').trigger('click');
  $('.kesto-rightclick-overlay').trigger('click');
  expect(saved.mock.calls).toEqual([['6-5']]);
});
