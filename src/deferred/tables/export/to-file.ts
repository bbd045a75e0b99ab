import { setOff } from '../../../library/ui/elements/as-button';
import { btn } from '../../../library/ui/elements/button';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { modal } from '../../../library/ui/modal';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import type { Values } from '../../forms/definition';
import type { Renderer } from '../renderer';
import { columnChooser } from './chooser';
import { offerFile } from './offer-file';
import { getDataByQable, sourceOf } from './records';
import { writeSheet } from './sheet';
import { askForDataSource, lacksRows, loadAllRows } from './which-rows';

/** Writing many rows stops the page, so the dialog that asks to wait is drawn first. */
const DRAWING_TIME = 500;

/** Asks for rows and columns, stores them as a spreadsheet, and shows the file. */
export function toExcel(table: Renderer, all?: unknown, preselection?: string[] | Unset): void {
  const goOn = (isAll?: boolean): void => askForColumns(table, !!isAll, preselection || table.args.export_preselection);
  if (!isOn(all)) askForDataSource(table, goOn);
  else if (lacksRows(table)) loadAllRows(table, () => goOn(true));
  else goOn(true);
}

function askForColumns(table: Renderer, isAll: boolean, preselection: string[] | Unset): void {
  const chooser = columnChooser(table, preselection);
  const write = (options: Values): void => {
    const waiting = modal.templates.long_request();
    setTimeout(() => {
      const references = chooser.references();
      modal.close([waiting, dialog], true);
      offerFile(sheetOf(table, references, isAll, options), table.ORM || 'table', '.xls');
    }, DRAWING_TIME);
  };
  const next = btn('button-new-blue', `${label('continue')} ${icon(icons.confirm)}`, () => {
    if (next.hasClass('disabled')) return;
    setOff(next, true);
    chooser.readOptions(write);
  });
  const dialog = modal.new(label('please_choose'), chooser.element, true, [next], null, { width: 950 });
}

function sheetOf(table: Renderer, references: string[], isAll: boolean, options: Values): string {
  const { rows, structure, order } = sourceOf(table);
  const ids = isAll ? order : table.getChecked();
  table.disableCurrency = !isOn(options.currency);
  table.convertDatetimeToDate = isOn(options.convertDatetimeToDate);
  table.isExporting = true;
  const records = getDataByQable(table, references, ids);
  table.isExporting = false;

  const written = ids.length ? ids.filter((id) => records[id]) : Object.keys(records);
  const entries = written.map((id) => ({ row: rows[id], record: records[id] }));
  return writeSheet({ structure, references, entries, clone: table.args.exportOptions?.clone });
}
