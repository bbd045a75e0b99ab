import { asButton } from '../../../library/ui/elements/as-button';
import { btn } from '../../../library/ui/elements/button';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { isOff, isOn } from '../../../pure/flag';
import type { Structure } from '../definition';
import { hasLayouts } from '../layouts/stored';
import type { Renderer } from '.';
import { buttonsCell, CLASSIC_FRAME, columnCell, columnTitle, hostOf, shownColumns, widthOf } from './columns';
import { showRoles } from './roles';
import { tickBox } from './ticks';

const PADDING = 16;

/** Draws the header, and so decides which columns the rows have. */
export function drawHeader(table: Renderer, structure: Structure): void {
  const { args, options, container } = table;
  const head = div('kesto-qable-head');
  head.toggleClass('displayNone', isOn(args.hide_header)).toggleClass('sticky', !!args.sticky_header);
  table.head = head;
  container[0].insertBefore(head[0], container.children('.kesto-qable-row, .kesto-qable-note')[0] ?? null);
  table.head_structure = structure;
  table.head_final = shownColumns(table);

  const keys = table.head_final.filter((key) => !hostOf(table, key));
  const taken = keys.reduce((sum, key) => sum + table.getSize(key, true), table.checkable ? 0.5 : 0);
  if (table.checkable) head.append(tickBox(table, label('check_all')));
  head.append(keys.map((key) => titleCell(table, key)));
  if (isOn(args.classic)) head.css('width', widthOf(head.children().get()) + CLASSIC_FRAME);

  if (table.buttons || options.print || options.excel) {
    $(buttonsCell(table, 'btns', taken))
      .append(headButtons(table))
      .appendTo(head);
    if (args.list) container.prepend(div('kesto-qable-entry col-xs-12 btns', outputButtons(table, true)));
  }
  table.setHeaderSize();
  showRoles(table);
  container.css('overflow-x', scrollsSideways(table, taken) ? 'scroll' : 'hidden');
}

function titleCell(table: Renderer, key: string): JQuery {
  const column = table.head_structure[key];
  const cell = $(columnCell(table, key)).toggleClass('fellipsis', !!column.qable_ellipsis);
  const title = newElement('span', isOn(column.qable_no_label) ? '' : columnTitle(key, column)).appendTo(cell);
  if (column.col) cell.attr('data-real-col', column.col);
  if (isOff(column.qable_sort)) cell.addClass('sort-disabled');
  else asButton(title);
  return cell;
}

function headButtons(table: Renderer): JQuery[] {
  const buttons = outputButtons(table, false);
  if (!hasLayouts(table.args)) return buttons;
  const customize = headButton('customize', 'advanced', label('customizeRft'), (event) =>
    table.customizeTable(customize, event, table.head_structure),
  );
  return [...buttons, customize];
}

/** A list has no header to tick all its rows in: its own buttons are always on, and the export takes all. */
function outputButtons(table: Renderer, isOfList: boolean): JQuery[] {
  const classes = isOfList ? 'requires-selection' : 'requires-selection disabled';
  const print = (): void => vrel.qable.toPrint(table);
  const toFile = (): void => vrel.qable.toExcel(table, isOfList || '', table.args.export_preselection);
  return [
    ...(table.options.print ? [headButton(classes, 'print', label('print'), print)] : []),
    ...(table.options.excel ? [headButton(classes, 'excel', label('qable_export'), toFile)] : []),
  ];
}

/** Its word shows where there is room for it. */
function headButton(classes: string, picture: string, word: string, click: Parameters<typeof btn>[2]): JQuery {
  const content = [icon(`kesto-icon kesto-icon-${picture}`), newElement('span', word)];
  return btn(classes, content, click, { title: word, 'aria-label': word });
}

export function setHeaderSize(table: Renderer): void {
  const { head } = table;
  if (!head) return;
  if (table.isPixelingDisabled()) head.addClass('with-max');
  else {
    table.totalPx = PADDING + widthOf(head.children(':not(.displayNone)').get());
    head.css('width', table.totalPx);
  }
}

function scrollsSideways(table: Renderer, taken: number): boolean {
  // Its cells keep their widths on a phone too, and would be out of reach.
  if (isOn(table.args.classic)) return !isOff(table.args['overflow-x']);
  if (table.isOverflowXDisabled()) return false;
  return taken > 12 || (table.parent?.width() ?? 0) < (table.totalPx ?? 0);
}
