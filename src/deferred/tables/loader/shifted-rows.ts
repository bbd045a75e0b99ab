import type { Loader } from '.';

/** Milliseconds in which a finger may still be on its way to the row that stood there. */
const ON_ITS_WAY = 400;

const seen = new WeakMap<Loader, string[]>();

/** Where a row has taken another one's place, no press on the rows counts for a moment: it was meant for the other. */
export function noteShift(paged: Loader): void {
  const ids = paged
    .rows()
    .get()
    .map(({ dataset }) => dataset.id ?? '');
  if (!ids.length) return; // the next ones are on their way
  const before = seen.get(paged) ?? [];
  seen.set(paged, ids);
  if (ids.every((id, place) => id === (before[place] ?? id))) return;
  const { container } = paged.table;
  clearTimeout(container.data('shifted'));
  container.addClass('has-shifted').data(
    'shifted',
    setTimeout(() => container.removeClass('has-shifted'), ON_ITS_WAY),
  );
}
