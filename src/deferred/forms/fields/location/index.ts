import { location } from '../../../ui/controls/location';
import type { Form } from '../../form';

/** Where the device is, or whatever somebody types in its place. */
export function render(form: Form): JQuery {
  const field = location(form.current.col ?? '', form.helpers.getVal());
  return field.on('input change', ({ target }) => form.helpers.changed($(target)));
}

export { collect } from '../text/line';

export const example = 'coords;47.366;8.541';
