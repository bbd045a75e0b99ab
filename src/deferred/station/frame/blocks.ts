import { asButton } from '../../../library/ui/elements/as-button';
import { btn } from '../../../library/ui/elements/button';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import type { Id } from '../../../types/content';

type Click = ((control: JQuery) => void) | Unset;

/** The areas of the page in which modules draw, and the controls at their top. The newest control stands first. */
export const blocks = {
  /** An empty block, so many twelfths wide. One of that id that is there already is emptied, and stays as it stands. */
  container(
    width: number | string | Unset,
    height: string | Unset,
    id: Id,
    args?: { container?: JQuery } | Unset,
    scrolls?: unknown,
  ): JQuery {
    const { station } = vrel.platforms;
    let block = stationBlock(id);
    if (!block.length) {
      block = div('block pos-relative zurich-block', '', { id: `zurich-${id}` }).toggleClass('o-scroll', isOn(scrolls));
      const notes = { 'data-name': id, 'data-width': width || '', 'data-height': height || '30vh' };
      div(`pos-relative dashboard-grid col-md-${width || ''} col-xs-12`, block, notes)
        .css(height ? { height } : { minHeight: '30vh' })
        .appendTo((args && args.container) || station.container);
    }
    station.containers[id] = block.empty();
    return block;
  },

  /** `name` is what a screen reader says in place of the icon. */
  containerIcon(block: JQuery, iconClass: string, classes?: string | Unset, click?: Click, name?: string): void {
    const row = iconRow(block);
    const wanted = iconClass.split(' ').filter(Boolean);
    if (row.find('i').is((_index, { classList }) => wanted.every((one) => classList.contains(one)))) return;
    const look = `${iconClass} pointer inline-block custom-icon text-center b-radius-5 ${classes || ''}`;
    const control = asButton(newElement('i', '', look, { 'aria-label': name })).prependTo(row);
    if (click) control.on('click', () => click(control));
  },

  containerIconText(
    block: JQuery,
    text: string,
    iconClasses: string,
    classes?: string | Unset,
    click?: Click,
    withPadding?: unknown,
  ): void {
    const row = iconRow(block, isOn(withPadding));
    if (row.find('a.kesto-btn').is((_index, button) => !!iconClasses && button.dataset.icon === iconClasses)) return;
    const press = (): unknown => click && click(control);
    const content = `${icon(iconClasses)} ${text}`;
    const control: JQuery = btn(`kesto-btn-new ${classes || ''}`, content, press, { 'data-icon': iconClasses });
    row.prepend(control);
  },

  /** A small button in the row of filters that has this name. For plug-ins. */
  containerButton(
    block: JQuery,
    rowName: string | Unset,
    iconClasses: string | Unset,
    text: string,
    classes: string | Unset,
    click: (control: JQuery) => void,
  ): void {
    const name = rowName || 'default';
    let row = block.find('div.zurich-filters').filter((_index, element) => $(element).hasClass(name));
    if (!row.length) row = div(`zurich-filters block w-100 f-13 ${name}`).prependTo(block);
    const content = `${icon(`${iconClasses || globalThis.icon.checkbox2_checked} f-13`)} ${text}`;
    const control = div(`inline-block pointer text-center fw-400 m-2 b-radius-5 ${classes || ''}`, content);
    row.prepend(asButton(control).on('click', () => click(control)));
  },
};

export const stationBlock = (id: Id): JQuery => $(document.getElementById(`zurich-${id}`) ?? []);

/** The blocks that show this module. */
export const blocksOf = (module: string): JQuery =>
  $('.zurich-block').filter((_index, { dataset }) => dataset.moduleId === module);

function iconRow(block: JQuery, withPadding = false): JQuery {
  const row = block.find('div.icon-container').first();
  return row.length ? row : div('icon-container').toggleClass('p-20', withPadding).prependTo(block);
}
