import { asButton } from '../../../../library/ui/elements/as-button';
import { div } from '../../../../library/ui/elements/element';
import { dropSecondPress } from '../../../../library/ui/second-tap';
import { blocksIn, withKey } from '../../blocks';

const HEAD = 'vrel-form-values-collapse-head';

/** Lets an entry shrink to a line, which shows what stands in one of its columns. */
export function addHead(entry: JQuery, titleColumn: string, isCollapsed: boolean): void {
  const head = asButton(div(HEAD)).insertAfter(entry.addClass('with-collapse').children('.values-deletor'));
  const show = (collapses: boolean): void => {
    const title = titleOf(entry, titleColumn);
    head.text(title).attr('aria-label', title || label('details'));
    setCollapsed(entry, collapses);
  };
  head.on('click', () => {
    show(!entry.hasClass('collapsed'));
    dropSecondPress();
  });
  show(isCollapsed);
}

export function setCollapsed(entry: JQuery, isCollapsed: boolean): void {
  entry.toggleClass('collapsed', isCollapsed).children(`.${HEAD}`).attr('aria-expanded', String(!isCollapsed));
}

function titleOf(entry: JQuery, key: string): string {
  const control = blocksIn(entry, withKey(key))[0]?.querySelector<HTMLInputElement>('input, select');
  if (control instanceof HTMLSelectElement) return control.options[control.selectedIndex]?.dataset.visible ?? '';
  return control?.value ?? '';
}
