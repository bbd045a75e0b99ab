import { press, setOff } from '../../../library/ui/elements/as-button';
import { element } from '../../forms/element';
import type { Renderer } from '.';
import { tickCell } from './columns';

/** A row is ticked while it has the class "checked": its box only shows that, and may be drawn later or again. */

const BOXES = '> .kesto-qable-head > .checkable, > .kesto-qable-row > .checkable';

/** An empty box, in its cell, which hears the clicks too. */
export function tickBox(table: Renderer, name: string): HTMLElement {
  const cell = tickCell(table);
  cell.append(element('i', { role: 'checkbox', tabindex: 0, 'aria-label': name }));
  showBox(cell, false);
  return cell;
}

export function showBox({ firstElementChild: box }: Element, isTicked: boolean): void {
  box?.setAttribute('aria-checked', String(isTicked));
  box?.setAttribute('class', isTicked ? icon.checkbox2_checked : icon.checkbox2);
}

export function listenForTicks(table: Renderer): void {
  const { container } = table;
  container.on('keydown', '.checkable > [role="checkbox"]', press).on('click', BOXES, ({ currentTarget: box }) => {
    const line: HTMLElement = box.parentElement;
    if (line.classList.contains('kesto-qable-row')) {
      tick(line, !line.classList.contains('checked'));
      // All but this one: drawn anew, it would be ticked again.
      if (!line.classList.contains('checked')) untickAll(table);
    } else {
      const isTicked = !isAllTicked(table);
      showBox(box, isTicked);
      for (const row of container.children('.kesto-qable-row')) tick(row, isTicked);
    }
    table.checkable_check();
  });
}

function tick(row: HTMLElement, isTicked: boolean): void {
  row.classList.toggle('checked', isTicked);
  if (row.firstElementChild?.classList.contains('checkable')) showBox(row.firstElementChild, isTicked);
}

/** Whether the box in the header is ticked. */
export const isAllTicked = ({ head }: Renderer): boolean =>
  !!head && head.find('> .checkable > i').attr('aria-checked') === 'true';

export function showAllTicked({ head }: Renderer): void {
  if (head) showBox(head.children('.checkable')[0], true);
}

/** Rows that come from now on aren't ticked. */
export function untickAll(table: Renderer): void {
  if (table.head && isAllTicked(table)) showBox(table.head.children('.checkable')[0], false);
}

export const tickedRows = (table: Renderer): HTMLElement[] =>
  table.checkable ? table.container.children('.kesto-qable-row.checked').get() : [];

export function showTicks(table: Renderer): void {
  const count = tickedRows(table).length;
  const isAny = count > 0 || isAllTicked(table);
  for (const found of table.parent?.find('a.checkable') ?? []) {
    const button = setOff($(found).toggleClass('button-grey', !isAny), !isAny);
    button.toggleClass(found.dataset.checkableClass ?? '', isAny).attr('data-n', isAny ? count : null);
  }
  if (!table.head) return;
  if (!isAllTicked(table)) table.head.find('> .checkable > i').attr('aria-checked', count ? 'mixed' : 'false');
  setOff(table.head.find('.btns .requires-selection'), !isAny);
  // On a phone the header is the bar of the ticked rows.
  table.head.toggleClass('with-ticks', isAny).children('.checkable').attr('data-n', count);
}
