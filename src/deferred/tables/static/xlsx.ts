import { popup } from '../../../library/ui/popup';
import type { Unset } from '../../../pure/nothing';
import { isPlainNumber } from '../../../pure/plain-number';
import { onDemand } from '../../on-demand';
import { shownMarkup } from '../export/file-texts';
import { offerFile } from '../export/offer-file';
import { inOneCell } from '../export/one-cell';

export const xlsx = {
  /** Saves the texts of a table's cells as a spreadsheet file. Plain figures become numbers, and nothing a formula. */
  tableToExcel(table: JQuery | HTMLElement, fileName: string, done?: (() => void) | Unset): void {
    const rows = Array.from($(table as HTMLElement).find('tr'), (row) => Array.from(row.children, contentOf));
    onDemand('sheet-writer', ({ writeSheetFile }) => {
      const file = writeSheetFile(rows);
      // The web view of the installed app downloads nothing.
      const saved = isDeviceApp
        ? file.toBlob().then((content) => offerFile(content, plainName(fileName), '.xlsx', done))
        : file.toFile(fileName).then(() => done && done());
      saved.catch(() => popup.unknown_error());
    });
  },
};

function contentOf(cell: Element): string | number {
  const text = (shownMarkup(inOneCell(cell.innerHTML).replace(/<br>/g, ' ')).textContent ?? '').trim();
  return isPlainNumber(text) ? Number(text) : text;
}

/** The name of a stored file ends at its first dot. */
const plainName = (fileName: string): string => fileName.replace(/\.xlsx$/, '').replace(/[\s.:/]/g, '_');
