import { asButton } from '../../../library/ui/elements/as-button';
import { input } from '../../../library/ui/elements/controls/input';
import { div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { addTip } from '../../../library/ui/elements/tip';

/** By the codes of the browser; running out of time has no words of its own. */
const FAILURES: Record<number, string> = { 1: 'PERMISSION_DENIED', 2: 'POSITION_UNAVAILABLE' };

/** A field that the device fills with where it is: "coords;47.3769;8.5417". */
export function location(name: string, value?: string): JQuery {
  const field = input(name, 'text', value, { placeholder: label('click_the_button') });
  const button = asButton(div('kesto-ele-locate button-green', icon(globalThis.icon.location)));
  const block = div('block w-100 fleft kesto-ele-location', [field, button]);
  const fail = (key: string): void => {
    block.find('.alert').remove();
    block.append(div('block w-100 alert alert-danger', label(key), { role: 'alert' }));
  };
  button.attr('aria-label', label('get_current_pos')).on('click', () => {
    const { geolocation } = navigator;
    if (!geolocation) {
      fail('no_geolocation');
      return;
    }
    button.attr('aria-busy', 'true');
    geolocation.getCurrentPosition(
      ({ coords }) => {
        button.removeAttr('aria-busy');
        block.find('.alert').remove();
        field.val(`coords;${coords.latitude};${coords.longitude}`).trigger('change');
      },
      ({ code }) => {
        button.removeAttr('aria-busy');
        fail(FAILURES[code] ?? 'unknown_error');
      },
      { timeout: 20_000 },
    );
  });
  addTip(button, 'bottom', label('get_current_pos'));
  return block;
}
