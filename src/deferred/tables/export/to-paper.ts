import { btn } from '../../../library/ui/elements/button';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { modal } from '../../../library/ui/modal';
import { printMarkup } from '../../ui/print';
import { FIGURES, heldBy } from '../cells';
import { markupOf } from '../cells/markup';
import type { Renderer } from '../renderer';
import { columnChooser } from './chooser';
import styles from './print.css?inline';
import { getDataByQable, sourceOf } from './records';
import { headingOf, referredColumn } from './references';
import { askForDataSource } from './which-rows';

/** Asks for rows and columns, and prints them. The dialog stays, for another try with other columns. */
export function toPrint(table: Renderer): void {
  askForDataSource(table, (isAll) => {
    const chooser = columnChooser(table);
    const button = btn('button-new-blue', `${icon(icons.print)} ${label('print')}`, () => {
      const markup = printedTable(table, chooser.references(), isAll ? [] : table.getChecked());
      printMarkup(markup, { style: styles });
    });
    modal.new(label('please_choose'), chooser.element, true, [button], null, { width: 950 });
  });
}

function printedTable(table: Renderer, references: string[], ids: string[]): string {
  const { structure } = sourceOf(table);
  const figures = references.map((reference) => FIGURES.includes(heldBy(referredColumn(reference, structure))));
  const heads = references.map(
    (reference, index) =>
      `<th class="fellipsis${figures[index] ? ' is-figure' : ''}">${headingOf(reference, structure, 'paper')}</th>`,
  );
  const lines = Object.values(getDataByQable(table, references, ids)).map((record) => {
    const cells = references.map(
      (reference, index) => `<td${figures[index] ? ' class="is-figure"' : ''}>${markupOf(record[reference])}</td>`,
    );
    return `<tr>${cells.join('')}</tr>`;
  });
  return `<table class='niceTable small w-100'><thead><tr>${heads.join('')}</tr></thead><tbody>${lines.join('')}</tbody></table>`;
}
