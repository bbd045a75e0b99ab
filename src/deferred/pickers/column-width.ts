import { btn } from '../../library/ui/elements/button';
import { type Content, div } from '../../library/ui/elements/element';
import { icon } from '../../library/ui/elements/icon';
import { icons } from '../../library/ui/icons/icons';
import type { Unset } from '../../pure/nothing';
import { closePanel, openPanel } from '../ui/popover/panel';
import { whenRemoved } from '../ui/when-removed';

const PREFIX = 'col-md-';
const COLUMNS = 12;
const STEP = 0.5;
const EDITING = 'kesto-colmdresizer';

/**
 * Opens a panel that steps an element's share of twelve columns, which stand for `totalWidth` px meanwhile. Sizes are
 * written as in their classes: two and a half is "2-5".
 */
export function colmdresizer(
  element: JQuery,
  onSave?: ((size: string) => void) | Unset,
  onCancel?: (() => void) | Unset,
  totalWidth?: number | string | Unset,
  onChange?: (() => void) | Unset,
  extra?: Content,
): JQuery {
  const total = Number(totalWidth) || window.innerWidth - 300;
  const first = sizeOf(element);
  let size = first;

  function apply(next: number): void {
    size = next;
    element.removeClass(sizeClasses(element)).addClass(PREFIX + written(size));
    element.css('width', Math.round((size / COLUMNS) * total));
    if (onChange) onChange();
  }

  const arrow = (iconClasses: string, name: string, step: number): JQuery => {
    const press = (): void => {
      const next = Number((size + step).toFixed(1));
      if (next >= STEP && next <= COLUMNS) apply(next);
    };
    return btn('button-dark', icon(iconClasses), press, { 'aria-label': label(name) });
  };
  const close = (): void => closePanel(element.removeClass(EDITING));
  const cancel = btn('button-no-bg button-small', [label('cancel')], () => {
    apply(first);
    close();
    if (onCancel) onCancel();
  });
  const save = btn('button-green button-small kesto-btn-s', [label('save'), icon(icons.confirm)], () => {
    if (onSave) onSave(written(size));
    close();
  });

  const content = [
    div('kesto-column-width-steps', [
      arrow(icons.arrowleft, 'column_narrower', -STEP),
      arrow(icons.arrowright, 'column_wider', STEP),
    ]),
    div('kesto-column-width-buttons', [cancel, save, extra]),
  ];
  openPanel(element.addClass(EDITING), {
    side: 'bottom',
    content,
    minWidth: 300,
    no_close_button: true,
    overlay: true, // or it would stay open beside the next one, and outlive the dialog
    closeFn: () => void (size === first ? cancel : save).trigger('click'), // whoever goes to the next one keeps this
  });
  whenRemoved(element, close);
  return element;
}

const sizeClasses = (element: JQuery): string[] =>
  [...element[0].classList].filter((name) => name.includes(PREFIX) && !name.includes(`${PREFIX}push`));

function sizeOf(element: JQuery): number {
  const name = sizeClasses(element).pop();
  if (!name) return 1;
  const size = Number(name.split(PREFIX)[1].replace('-', '.'));
  return Number.isNaN(size) ? 2 : size;
}

const written = (size: number): string => String(size).replace('.', '-');
