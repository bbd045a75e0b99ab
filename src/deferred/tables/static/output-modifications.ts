import { attr, div } from '../../../library/ui/elements/element';
import { img } from '../../../library/ui/elements/img';
import { parseJson } from '../../../pure/json';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { guarded } from '../../../pure/run-all';
import type { Column } from '../../forms/definition';
import { imgZoom } from '../../ui/picture';
import { formatCell } from '../cells/cell';
import { Renderer } from '../renderer';

/** By type of cell: what plug-ins put into their own designed templates for a stored value. */
export const outputModifications = {
  photo_upload: (value: unknown): JQuery | undefined =>
    pictures(String(value).includes('[') ? Object.values(parseJson(value)) : [value]),
  croppie: (value: unknown): JQuery | undefined => pictures([value]),
  signature: (value: unknown): JQuery | undefined => pictures([value]),

  /** Repeats the part marked "rows-row" for each stored row. False when there is no such part. */
  rows(element: JQuery, value: unknown, column: Column): false | undefined {
    const designed = element.find('.rows-row');
    if (!designed.length) return false;
    const template = designed.clone(true).removeClass('first displayNone');
    designed.addClass('first').toggleClass('displayNone', isUnset(value));
    if (isUnset(value)) return undefined;

    const table = Object.assign(new Renderer(), { head_structure: (column.values as any)?.rows?.data ?? {} });
    for (const row of Object.values<any>(parseJson(value))) {
      const copy = template.clone(true);
      for (const cell of copy.find('[data-key]')) fillCell($(cell), row, table);
      element.find('.rows-row').last().after(copy);
    }
    designed.remove();
    return undefined;
  },
};

function pictures(addresses: unknown[]): JQuery | undefined {
  const shown = addresses.filter((address) => !isUnset(address)).map(String);
  const picture = (address: string): JQuery =>
    attr(img(address), { designer: 'img', 'designer-label': 'picture' }).on('click', () => {
      // In the designer's preview a click chooses the picture.
      if (!document.getElementById('vrel-modules-iphone')) imgZoom(address);
    });
  return shown.length ? div('', shown.map(picture)) : undefined;
}

function fillCell(cell: JQuery, row: Record<string, unknown>, table: Renderer): void {
  const key = cell.attr('data-key') ?? '';
  const column = own(table.head_structure, key);
  const value = own(row, key);
  if (column && isFilledByPlugin(cell, value, column)) return;
  cell.empty();
  if (column) cell.append(div('', formatCell(table, column.type, key, value)).contents());
}

/** Lets a plug-in fill a designed element with a value, and tells whether it has. */
export function isFilledByPlugin(element: JQuery, value: unknown, column: Column): boolean {
  const modification = own(window.KestovaEngineFormTypeModifications, column.type ?? '');
  return !!guarded(() => modification?.get && modification.get(element, value, column) !== false);
}
