import { asButton } from '../../../../library/ui/elements/as-button';
import { element } from '../../element';
import type { Form } from '../../form';

const FLASH_TIME = 200;

/** A count between a minus and a plus. Each stops on its bound, so a stored count beyond one can still move. */
export function render(form: Form): HTMLElement {
  const [least, most] = ['minVal', 'maxVal'].map((key) => Number.parseInt(form.helpers.getOption('', key), 10));
  const start = [Number.parseFloat(form.helpers.getVal()), least].find(Number.isFinite) ?? 1;
  const count = element('div', { class: 'kesto-form-bigNumber', 'aria-live': 'polite' });
  const [minus, plus] = [stepper('minus', -1, 'one_less'), stepper('plus', 1, 'one_more')];
  show(start);
  return element('div', { class: 'vrel-form-stepper' }, minus, count, plus);

  function stepper(name: string, step: number, spoken: string): HTMLElement {
    const mark = element('i', { class: `ion-${name}` });
    const button = element('div', { class: `kesto-form-bigNumber-${name}`, 'aria-label': label(spoken) }, mark);
    asButton($(button)).on('click', () => {
      mark.classList.add('active');
      setTimeout(() => mark.classList.remove('active'), FLASH_TIME);
      if (button.getAttribute('aria-disabled') === 'true') return;
      show(Number(count.textContent) + step);
      form.helpers.changed($(count));
    });
    return button;
  }

  function show(number: number): void {
    count.textContent = String(number);
    minus.setAttribute('aria-disabled', String(number === least || number === 1));
    plus.setAttribute('aria-disabled', String(number === most));
  }
}

export const collect = (form: Form): number => Number(form.form_collect.current.find('.kesto-form-bigNumber').text());

export const example = 2;
