import type { Renderer } from '.';

/** What looks like a table reads like one. The other looks are lists of blocks. */
export const isTabular = ({ container }: Renderer): boolean => container.is('.as-table, .classic');

/** A table may hold only rows, and captions with whatever stands beside them. */
export function showRoles(table: Renderer): void {
  const isTable = !!table.head && isTabular(table);
  const setRole = (elements: JQuery, role: string): void => void elements.attr('role', isTable ? role : null);
  setRole(table.container, 'table');
  setRole(table.container.children('.kesto-qable-search-container, .kesto-qable-note'), 'caption');
  if (!table.head) return;
  setRole(table.head, 'row');
  setRole(table.head.children(), 'cell');
  setRole(table.head.children('[data-col]'), 'columnheader');
}
