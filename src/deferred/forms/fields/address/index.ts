import { getText } from '../../../../library/core/get-text';
import { isOn } from '../../../../pure/flag';
import { tellHook } from '../../../expressions/hook-code';
import { address_lookup, PICKED, type Picked } from '../../../services/places';
import { blockOf, depthOf, findBlocks, rootOf } from '../../blocks';
import type { Form } from '../../form';
import { optionsOf } from '../../options';
import { clearErrorsAround } from '../../saving/errors';
import { keepText } from '../multilanguage/texts';
import { line } from '../text/line';

/** The place search keeps writing `autocomplete="off"`, which browsers pass over: their own list would cover its one. */
const AUTOFILL_GUARDS = [50, 100, 150, 200, 300];

/** A line that suggests places. The one that is picked also fills other columns. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const stored = form.helpers.getVal();
  const value = typeof stored === 'object' ? '' : stored;
  form.current.input_icon ||= icon.location;
  const { frame, field } = line(form, {
    value,
    // What is stored was picked in its day.
    attributes: { id: 'location', placeholder: getText(option('placeholder'), true), [PICKED]: value ? 1 : 0 },
  });
  if (frame.hasClass('is-locked')) return frame;

  const bind = (): void => {
    // The form may have closed before the script came.
    if (field[0].isConnected) address_lookup.autoComplete(field, taker(form, field), option('enableGeocode'));
  };
  field.on('input', () => void field.attr(PICKED, 0));
  field.on('focus', () => {
    address_lookup.api(bind);
    field.attr('autocomplete', 'new-password');
  });
  field.on('keyup change', () => {
    address_lookup.api(bind);
    for (const delay of AUTOFILL_GUARDS) setTimeout(() => field.attr('autocomplete', 'new-qwdqdwqwdqdqd'), delay);
  });
  address_lookup.api();
  return frame;
}

export { collect } from '../text/line';

export const example = 'Seeweg 4, 8001 Zürich, Switzerland';

function taker(form: Form, field: JQuery): Picked {
  const option = optionsOf(form, field);
  return (lat, long, locality, postal_code, url, name, country_code, country_name) => {
    if (option('onChange')) {
      const args = { ele: field, address_put_coordinates: option('address_put_coordinates'), lat, long };
      tellHook(option('onChange'), { args, form, locality, postal_code, url, name, country_code, country_name });
      return;
    }
    const parts = {
      coordinates: `${lat},${long}`,
      coordinates_lat: lat,
      coordinates_lng: long,
      city: locality,
      zip_code: postal_code,
      maps: url,
      country: country_code,
      land: country_name,
    };
    for (const [part, value] of Object.entries(parts)) {
      const key = option(`address_put_${part}`);
      const target = key && neighbour(form, field, key);
      if (target) fill(form, target, part === 'country' ? 'select' : 'input', value);
    }
    if (isOn(option('address_get_street_only'))) field.val(name);
    form.helpers.changed(field);
  };
}

/** Repeated columns each fill their own. The form's outermost ones may wait outside the page, in a closed tab. */
function neighbour(form: Form, field: JQuery, key: string): HTMLElement | undefined {
  const block = blockOf(field) as HTMLElement;
  const blocks = findBlocks(form, key);
  return (
    blocks.find((other) => other.parentElement === block.parentElement) ??
    blocks.find((other) => depthOf(block) === 1 || block.parentElement?.contains(other))
  );
}

function fill(form: Form, block: HTMLElement, control: string, value: string | number): void {
  // First the lock: opening it may bring another value back.
  $(block).children('.onNull.prevent').trigger('click');
  $(block).find(control).val(value);
  keepText($(rootOf(block)), String(value));
  clearErrorsAround(form, block);
}
