import { isOn } from '../../../../pure/flag';
import { isUnset, type Unset } from '../../../../pure/nothing';
import { type Content, div, newElement } from '../element';

/** A box to tick, with its words behind it. With `getResult` it reads instead: one box, or all that stand in a block. */
export function checkbox(
  id?: string,
  title?: Content,
  checked?: unknown,
  classes?: string | Unset,
  clickFunction?: ((isChecked: boolean) => void) | Unset,
  getResult?: JQuery | Element | Unset,
): any {
  if (!isUnset(getResult)) return read($(getResult as HTMLElement));
  const box = newElement('input', '', 'pointer', { type: 'checkbox', id }).prop('checked', isOn(checked));
  const words = newElement('label', title, 'pointer', { for: id });
  if (clickFunction) box.on('change', () => clickFunction(box.prop('checked')));
  return div(`todo text-left no-scrollbar block p-5 m-4 fleft w-100 ${classes || ''}`, newElement('p', [box, words]));
}

function read(source: JQuery): boolean | string[] {
  if (source.is(':checkbox')) return source.prop('checked');
  const checked = source.find(':checkbox:checked').get();
  return checked.map((box) => box.getAttribute('value') ?? 'on');
}
