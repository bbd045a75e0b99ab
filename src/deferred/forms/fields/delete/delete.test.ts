import { expect, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

test.each([
  [true, 1, ''],
  ['<b>Still</b> booked', 0, '<b>Still</b> booked'],
  [1, 0, '1'],
])('when the owner answers %j to a confirmed question, it deletes %i times and says %j', (verdict, times, reason) => {
  const { form, block } = formOf({ gone: { type: 'delete' } }, { data: {} });
  Object.assign(form, { onDelete: vi.fn(), onDeleteCondition: () => verdict });
  block('gone').find('.kesto-btn').trigger('click');
  expect(form.onDelete).not.toHaveBeenCalled();
  $('.vrelModal .button-red').trigger('click').trigger('click');
  expect(form.onDelete).toHaveBeenCalledTimes(times);
  expect($('.vrelModal .alert-info').text()).toBe(reason);
});

test('it may do without the question, stands last on the first step, and gives no value', () => {
  const columns = { gone: { type: 'delete', name: { en: 'Delete' }, noQuestion: 1 }, a: {}, b: {} };
  const groups = { one: { collection: ['a'] }, two: { collection: ['b'] } };
  const { form, block, values } = formOf(columns, { data: {}, groups, step_system: true });
  form.onDelete = vi.fn();
  form.group_container?.children().first().trigger('click');
  form.container.children().last().find('.button-red').trigger('click');
  expect(form.onDelete).toHaveBeenCalledOnce();
  expect([values(), block('gone').is('.force-hide')]).toEqual([{ a: '', b: '' }, false]);
  expect(formOf(columns).block('gone').is('.force-hide')).toBe(true);
});
