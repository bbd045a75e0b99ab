import { press } from '../../../library/ui/elements/as-button';
import { element } from '../../forms/element';
import type { TableColumn } from '../definition';
import type { Renderer } from '.';
import { isAmount } from './columns';

/** On a phone a row has two lines, with what tells it from the others. A tap unfolds all its cells. */

const isText = ({ type }: TableColumn): boolean => ['text', 'localCache', 'location'].includes(type as string);
const isDay = ({ type }: TableColumn): boolean => /^date(time(seconds)?|_and_passed)?$/.test(type as string);

/** Each place goes to the first column that fits it and has none yet. */
const PLACES: [place: string, fits: (column: TableColumn) => boolean][] = [
  ['amount', isAmount],
  ['status', (column) => !!column.qable_colors],
  ['name', isText],
  ['name', (column) => column.type !== 'id'],
  ['when', isDay],
  ['detail', isText],
];

/** Tells the style sheet where the cells stand, and adds the way to the others. */
export function foldCells(table: Renderer, cells: DocumentFragment, byKey: Map<string, HTMLElement>): void {
  const [left, taken] = [new Set(byKey.keys()), new Set<string>()];
  for (const [place, fits] of PLACES) {
    const key = taken.has(place) ? undefined : [...left].find((name) => fits(table.head_structure[name]));
    if (!key) continue;
    byKey.get(key)?.setAttribute('data-place', place);
    left.delete(key);
    taken.add(place);
  }
  // Where there is nothing else to do with a row, its one button is why the table is there.
  const isChoice = !table.checkable && Object.keys(table.buttons || {}).length === 1;
  if (isChoice) cells.querySelector('.kesto-qable-buttons')?.setAttribute('data-place', 'button');
  if (!left.size && (isChoice || !table.buttons)) return;
  const marks = { class: 'kesto-qable-more', role: 'button', tabindex: 0, 'aria-label': label('details') };
  cells.append(element('div', marks));
}

export function showFold(row: Element): void {
  const more = row.querySelector(':scope > .kesto-qable-more');
  more?.setAttribute('aria-expanded', String(row.classList.contains('is-unfolded')));
}

export function listenForUnfolding({ container }: Renderer): void {
  container.on('keydown', '.kesto-qable-more', press);
  container.on('click', '> .kesto-qable-row', ({ target, currentTarget: row }) => {
    const control = target.closest('a, .checkable, [role="button"]');
    const isMeant = control ? control.matches('.kesto-qable-more') : !row.classList.contains('is-unfolded');
    if (!isMeant || !row.querySelector(':scope > .kesto-qable-more')) return;
    row.classList.toggle('is-unfolded');
    showFold(row);
  });
}
