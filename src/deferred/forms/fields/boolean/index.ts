import { press } from '../../../../library/ui/elements/as-button';
import { isOff, isOn } from '../../../../pure/flag';
import { asLength } from '../../../../pure/length';
import { element } from '../../element';
import type { Form } from '../../form';
import { joinFirstTab } from '../../layout/tabs';
import { optionsOf } from '../../options';
import { designHandle } from '../design-handle';

const ON = 'kesto-icon kesto-icon-toggle-on alert-kesto-2';
const OFF = 'kesto-icon kesto-icon-toggle-off button-grey';

/** A switch. A column may bring two icons of its own for it. */
export function render(form: Form): JQuery {
  const { name, block } = form.current;
  const option = optionsOf(form);
  const [on, off, isDisabled] = [option('booleanIcon'), option('booleanIconOff'), isOn(option('disabled'))];
  const mark = element('i', designHandle(form, 'icon', 'icon'));
  const frame = element('div', {
    class: `block w-100 fleft pointer vrel-form-switch${on || off ? '' : ' with-knob'}${isDisabled ? ' disabled' : ''}`,
    role: 'switch',
    tabindex: 0,
    'aria-disabled': isDisabled,
    ...designHandle(form, 'container', 'design_container'),
  });
  const show = (isSet: boolean): void => {
    mark.className = `inline-block ${isSet ? `${on || ON} boolean-on` : `${off || OFF} boolean-off`}`;
    frame.setAttribute('aria-checked', String(isSet));
  };
  const flip = (): void => {
    if (frame.classList.contains('disabled')) return;
    show(!mark.classList.contains('boolean-on'));
    form.helpers.changed($(mark));
  };
  show(isOn(form.helpers.getVal()));
  mark.style.fontSize = asLength(option('booleanIconSize') || 50);
  frame.append(mark);

  block?.[0].classList.add('with-switch');
  if (name === 'disabled') {
    // Whether a record counts at all is asked last, on the first tab.
    joinFirstTab(form);
    form.helpers.getBlock(block).addClass('append-to-bottom');
  }
  return $(frame).on('click', flip).on('keydown', press);
}

export const collect = (form: Form): number => (form.form_collect.current[0].querySelector('.boolean-on') ? 1 : 0);

export function set(_form: Form, root: JQuery, value: unknown): void {
  if (isOn(value)) root.find('.boolean-off').trigger('click');
  else if (isOff(value)) root.find('.boolean-on').trigger('click');
}

export const example = 1;
