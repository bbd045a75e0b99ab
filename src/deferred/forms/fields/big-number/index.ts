import { asButton } from '../../../../library/ui/elements/as-button';
import { div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import type { Form } from '../../form';

const FLASH_TIME = 200;

/** A count between a minus and a plus. Each stops on its bound, so a stored count beyond one can still move. */
export function render(form: Form): JQuery {
  const [least, most] = ['minVal', 'maxVal'].map((key) => Number.parseInt(form.helpers.getOption('', key), 10));
  const start = [Number.parseFloat(form.helpers.getVal()), least, 1].find(Number.isFinite);
  const count = div('kesto-form-bigNumber', start, { 'aria-live': 'polite' });
  const [minus, plus] = [stepper('minus', -1, 'one_less'), stepper('plus', 1, 'one_more')];
  markStops();
  return div('vrel-form-stepper', [minus, count, plus]);

  function stepper(name: string, step: number, spoken: string): JQuery {
    const button = div(`kesto-form-bigNumber-${name}`, icon(`ion-${name}`), { 'aria-label': label(spoken) });
    return asButton(button).on('click', () => {
      const mark = button.children().addClass('active');
      setTimeout(() => mark.removeClass('active'), FLASH_TIME);
      if (button.attr('aria-disabled') === 'true') return;
      count.text(Number(count.text()) + step);
      markStops();
      form.helpers.changed(count);
    });
  }

  function markStops(): void {
    const shown = Number(count[0].textContent);
    minus[0].setAttribute('aria-disabled', String(shown === least || shown === 1));
    plus[0].setAttribute('aria-disabled', String(shown === most));
  }
}

export const collect = (form: Form): number => Number(form.form_collect.current.find('.kesto-form-bigNumber').text());

export const example = 2;
