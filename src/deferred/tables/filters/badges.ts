import { badge } from '../../../library/ui/elements/display/badge';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { escapeHtml } from '../../../pure/escape-html';
import { keepPlace } from '../../ui/keep-place';
import type { Loader } from '../loader';
import type { Filter } from './values';

const ROW = 'kesto-qable-multiple-container';

/** Shows one chosen value of a drop-down that takes several. A click takes it back. */
export function addBadge(paged: Loader, list: JQuery, [key, filter]: Filter, value: string, apply: () => void): void {
  if (!value) return;
  const entry = list.children().filter((_index, option) => (option as HTMLOptionElement).value === value);
  const title = newElement('span', escapeHtml(entry.text() || value));
  const nameNone = (): void =>
    void list.children('.for-none').text(label(badgeValues(paged, key).length ? 'choose' : 'all'));
  const remove = (): void => {
    const goOn = keepPlace(paged.frame);
    mark.remove();
    if (!rowOf(paged).children().length) removeBadges(paged);
    nameNone();
    apply();
    goOn();
  };
  const content = [filter.multipleIcon && icon(filter.multipleIcon), title, icon(globalThis.icon.times)];
  const mark = badge('kesto-qable-chosen-value', content, remove, { 'data-filter': key, 'data-value': value });
  mark.attr('aria-label', `${label('remove')}: ${title.text()}`);
  if (!rowOf(paged).length) chosenLine(paged).prepend(div(ROW));
  rowOf(paged).append(mark);
  nameNone();
}

export function badgeValues(paged: Loader, key: string): string[] {
  const badges = rowOf(paged).children().get();
  return badges.filter(({ dataset }) => dataset.filter === key).map(({ dataset }) => dataset.value as string);
}

export const hasBadges = (paged: Loader): boolean => rowOf(paged).length > 0;

export function removeBadges(paged: Loader): void {
  rowOf(paged).remove();
}

/** The line above the rows that the chosen values share with the reset. */
export function chosenLine({ frame, table }: Loader): JQuery {
  const line = frame.children('.kesto-qable-chosen');
  return line.length ? line : div('kesto-qable-chosen').insertBefore(table.container);
}

const rowOf = ({ frame }: Loader): JQuery => frame.children('.kesto-qable-chosen').children(`.${ROW}`);
