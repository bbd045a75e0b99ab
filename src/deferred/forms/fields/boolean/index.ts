import { asButton } from '../../../../library/ui/elements/as-button';
import { join, part } from '../../../../library/ui/elements/part';
import { isOff, isOn } from '../../../../pure/flag';
import type { Form } from '../../form';
import { joinFirstTab } from '../../layout/tabs';

const ON = 'kesto-icon kesto-icon-toggle-on alert-kesto-2';
const OFF = 'kesto-icon kesto-icon-toggle-off button-grey';

/** A switch. A column may bring two icons of its own for it. */
export function render(form: Form): JQuery {
  const { col, name, block, disabled, booleanIcon, booleanIconOff, booleanIconSize } = form.current;
  const mark = part('i', `${col}-icon`);
  const frame = asButton(part('div', `${col}-container`, { class: 'block w-100 fleft pointer vrel-form-switch' }));
  const show = (isSet: boolean): void => {
    mark[0].className = `inline-block ${isSet ? `${booleanIcon || ON} boolean-on` : `${booleanIconOff || OFF} boolean-off`}`;
    frame[0].setAttribute('aria-checked', String(isSet));
  };
  show(isOn(form.helpers.getVal()));
  mark[0].style.fontSize = booleanIconSize || '50px';
  frame[0].setAttribute('role', 'switch');
  if (!booleanIcon && !booleanIconOff) frame[0].classList.add('with-knob');
  if (isOn(disabled)) frame.addClass('disabled').attr('aria-disabled', 'true');
  frame.on('click', () => {
    if (frame.hasClass('disabled')) return;
    show(!mark.hasClass('boolean-on'));
    form.helpers.changed(mark);
  });

  block?.[0].classList.add('with-switch');
  if (name === 'disabled') {
    // Whether a record counts at all is asked last, on the first tab.
    joinFirstTab(form);
    form.helpers.getBlock(block).addClass('append-to-bottom');
  }
  return join(frame, mark);
}

export const collect = (form: Form): number => (form.form_collect.current[0].querySelector('.boolean-on') ? 1 : 0);

export function set(_form: Form, root: JQuery, value: unknown): void {
  if (isOn(value)) root.find('.boolean-off').trigger('click');
  else if (isOff(value)) root.find('.boolean-on').trigger('click');
}

export const example = 1;
