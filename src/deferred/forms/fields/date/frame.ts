import { div } from '../../../../library/ui/elements/element';
import { isOn } from '../../../../pure/flag';
import type { PickerOptions } from '../../../pickers/dates/options';
import type { Form } from '../../form';
import { optionsOf } from '../../options';

/** What the fields of days and of times share. */

export const frame = (...holders: (JQuery | false)[]): JQuery => div('block w-100 vrel-form-dates', holders);

/** Which times the column offers. */
export function timeOptions(form: Form): PickerOptions {
  const [not_today, interval, first, last] = ['not_today', 'interval', 'min_time', 'max_time'].map(optionsOf(form));
  const parts = (clock: unknown) => !!clock && String(clock).split(':');
  return { not_today, interval, min_time: parts(first), max_time: parts(last) };
}

/** Calls the inputs after their column, since a form may have many a "Date", and locks them where it says so. */
export function adopt(form: Form, container: JQuery): JQuery {
  const name = form.helpers.getLabel().trim();
  const inputs = container.find('input');
  if (name) inputs.attr('aria-label', (_place, own) => (inputs.length > 1 ? `${name}, ${own}` : name));
  if (isOn(form.current.readonly) || isOn(form.current.disabled)) {
    inputs.prop('disabled', true);
    container.addClass('is-locked').find('.checkable').off('click').addClass('disabled').attr('aria-disabled', 'true');
  }
  return container;
}

/** Texts can't show all of a value: its seconds, which of two hours is meant when the clocks go back, or a broken one. */
export function remember(container: JQuery, value: unknown): void {
  container.data('stored', { value, texts: textsIn(container) });
}

/** What was remembered, as long as the inputs show what they showed then. */
export function untouched(root: JQuery): any {
  const stored = root.find('.vrel-form-dates').data('stored');
  return stored?.texts === textsIn(root) ? stored.value : undefined;
}

export const textsIn = (root: JQuery): string => `${textIn(root, 'datepicker')} ${textIn(root, 'timepicker')}`.trim();

export const textIn = (root: JQuery, input: 'datepicker' | 'timepicker'): string =>
  root[0].querySelector<HTMLInputElement>(`input.${input}`)?.value ?? '';
