import { getText } from '../../../library/core/get-text';
import { asButton } from '../../../library/ui/elements/as-button';
import { btn } from '../../../library/ui/elements/button';
import { type Content, div, newElement } from '../../../library/ui/elements/element';
import { icon as iconOf } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { printMarkup } from '../../ui/print';
import styles from '../export/print.css?inline';

interface Heading {
  label?: unknown;
  /** Twelfths of the width. */
  size?: number | string;
}

/** A table of ready content, for plug-ins. What they put into its cells is markup. */
export class StaticTable {
  table = div('kesto-qable-container small custom', '', { role: 'table' });
  container = this.table;

  constructor(
    header?: Heading[] | Unset,
    rows?: Content[][] | Unset,
    firstIsId?: unknown,
    checkable?: unknown,
    onCheck?: ((ids: string[]) => void) | Unset,
    options?: { excel?: unknown; print?: unknown } | Unset,
  ) {
    const headings = header || [];
    const cell = (content: Content, place: number, role = 'cell'): JQuery =>
      div(`kesto-qable-entry col-md-${headings[place]?.size || 2}`, content, { role });
    const box = (classes: string, name: string, others: () => JQuery = () => $()): JQuery | false => {
      if (!isOn(checkable)) return false;
      const symbol = asButton(newElement('i', '', classes)).attr({ role: 'checkbox', 'aria-label': name });
      symbol.on('click', () => {
        tick(symbol.add(others()), !isTicked(symbol));
        if (onCheck) onCheck(this.getChecked());
      });
      return div('kesto-qable-entry col-md-1 text-center', tick(symbol, false), { role: 'cell' });
    };

    if (header && headings.length) {
      const titles = headings.map((heading, place) => cell(getText(heading.label), place, 'columnheader'));
      const all = box('checkAll pointer', label('check_all'), () => this.#boxes());
      this.table.append(div('kesto-qable-head', [all, titles, this.#buttons(options || {})], { role: 'row' }));
    }
    for (const given of rows || []) {
      const [id, cells] = isOn(firstIsId) ? [given[0], given.slice(1)] : [undefined, given];
      const content = [box('pointer', label('select')), cells.map((one, place) => cell(one, place))];
      this.table.append(div('kesto-qable-row', content, { role: 'row', 'data-id': id }));
    }
  }

  /** A row without an id counts with the empty text. */
  getChecked = (): string[] =>
    this.#boxes()
      .get()
      .filter((box) => isTicked($(box)))
      .map((box) => $(box).closest('.kesto-qable-row').attr('data-id') ?? '');
  getSelection = this.getChecked;

  #boxes(): JQuery {
    return this.table.find('> .kesto-qable-row > :first-child > i[role="checkbox"]');
  }

  #buttons(options: { excel?: unknown; print?: unknown }): JQuery | false {
    const button = (picture: string, name: string, click: () => void): JQuery =>
      btn('', iconOf(picture), click, { title: name, 'aria-label': name });
    const buttons = [
      isOn(options.excel) &&
        button('kesto-icon kesto-icon-excel button-dark', label('qable_export'), () => vrel.qable.customToExcel(this)),
      isOn(options.print) && button(icons.print, label('print'), () => vrel.qable.customPrint(this)),
    ].filter(Boolean);
    return buttons.length > 0 && div('kesto-qable-entry btns', buttons, { role: 'cell' });
  }
}

const isTicked = (box: JQuery): boolean => box.attr('aria-checked') === 'true';

function tick(boxes: JQuery, isOn: boolean): JQuery {
  const [now, before] = isOn ? [icon.checkbox_checked, icon.checkbox] : [icon.checkbox, icon.checkbox_checked];
  return boxes.removeClass(before).addClass(now).attr('aria-checked', String(isOn));
}

export function customToExcel({ table }: { table: JQuery }): void {
  const plain = structToTable(table, '.kesto-qable-head', '> *', '.kesto-qable-row', '> .kesto-qable-entry');
  plain.addClass('displayNone').appendTo(document.body);
  vrel.plugins.xlsx.tableToExcel(plain, `${time.timestamp.UTC()}.xlsx`, () => plain.remove());
}

export function customPrint({ table }: { table: JQuery }): void {
  const plain = structToTable(table, '.kesto-qable-head', '> *', '.kesto-qable-row', '> *');
  const markup = plain.addClass('niceTable small').css('table-layout', 'auto')[0].outerHTML;
  printMarkup(markup, { height: 1530, width: 1530, style: styles });
}

/** A real table with copies of what a table of blocks holds. */
export function structToTable(blocks: JQuery, head: string, headCell: string, row: string, rowCell: string): JQuery {
  const lines = (line: string, cell: string, tag: string): JQuery[] =>
    Array.from($(blocks).find(line), (found) =>
      newElement(
        'tr',
        Array.from($(found).find(cell), (block) => newElement(tag).append($(block).contents().clone())),
      ),
    );
  return newElement('table', [
    newElement('thead', lines(head, headCell, 'th')),
    newElement('tbody', lines(row, rowCell, 'td')),
  ]);
}
