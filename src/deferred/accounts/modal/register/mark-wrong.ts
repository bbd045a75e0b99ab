import { div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';

/** Says below a field what is wrong with it, as forms do, until it changes. */
export function markControlWrong(control: JQuery, text: string): void {
  if (control.attr('aria-invalid')) return;
  const id = `error-${random.string()}`;
  const line = div('vrel-form-error', [icon('ion-alert-circled'), div('', text)], { id });
  control.closest('[data-designer$="_container"]').append(line);
  control.attr({ 'aria-invalid': 'true', 'aria-describedby': id }).one('input', () => {
    line.remove();
    control.removeAttr('aria-invalid aria-describedby');
  });
}
