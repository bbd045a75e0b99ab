import { isOn } from '../../../../pure/flag';
import type { Unset } from '../../../../pure/nothing';
import { asButton } from '../as-button';
import { type Content, div } from '../element';

type Callback = (() => void) | Unset;

/** A section that opens and closes by its title. The caller inserts `ele` and fills `container`. */
export function collapsible(
  title: Content,
  open?: unknown,
  onOpen?: Callback,
  onClose?: Callback,
): { ele: JQuery; container: JQuery } {
  const head = asButton(div('kesto-ele-collapsible-t', title));
  const container = div('kesto-ele-collapsible-c');
  const show = (isOpen: boolean): void => {
    head.add(container).toggleClass('active', isOpen);
    head.attr('aria-expanded', String(isOpen));
  };
  head.on('click', () => {
    const isOpen = !container.hasClass('active');
    show(isOpen);
    const callback = isOpen ? onOpen : onClose;
    if (callback) callback();
  });
  show(isOn(open));
  return { ele: div('kesto-ele-collapsible-w', [head, container]), container };
}
