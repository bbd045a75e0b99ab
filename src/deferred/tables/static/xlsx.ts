import { popup } from '../../../library/ui/popup';
import type { Unset } from '../../../pure/nothing';
import { onDemand } from '../../on-demand';

/** Short enough to lose no digit, and without the leading zero of a phone number. */
const FIGURE = /^-?(0|[1-9]\d{0,13})(\.\d+)?$/;

export const xlsx = {
  /** Saves the texts of a table's cells as a spreadsheet file. Plain figures become numbers, and nothing a formula. */
  tableToExcel(table: JQuery | HTMLElement, fileName: string, done?: (() => void) | Unset): void {
    const rows = Array.from($(table as HTMLElement).find('tr'), (row) =>
      Array.from(row.children, ({ textContent }) => {
        const text = (textContent ?? '').trim();
        return FIGURE.test(text) ? Number(text) : text;
      }),
    );
    onDemand('sheet-writer', ({ writeSheetFile }) => {
      writeSheetFile(rows)
        .toFile(fileName)
        .then(
          () => done && done(),
          () => popup.unknown_error(),
        );
    });
  },
};
