import { box } from '../../../library/ui/elements/display/tiles';
import { modal } from '../../../library/ui/modal';
import { isClosed } from '../../../library/ui/modal/stack';
import { isOn } from '../../../pure/flag';
import { instances } from '../loader/registry';
import type { Renderer } from '../renderer';
import { isAllTicked } from '../renderer/ticks';
import { sourceOf } from './records';

/** With the box in the header ticked, people may mean more than the rows that are loaded. Tells true for all rows. */
export function askForDataSource(table: Renderer, chosen: (all?: true) => void): void {
  if (!isAllTicked(table)) {
    chosen();
    return;
  }
  const selection = (): void => {
    modal.close(dialog, true);
    chosen();
  };
  const everything = (): void => {
    loadAllRows(table, () => {
      // It may have been cancelled meanwhile, or answered by an earlier click.
      if (!dialog[0].isConnected || isClosed(dialog)) return;
      modal.close(dialog, true);
      chosen(true);
    });
  };
  const ticked = `${label('qable_export_selection')} (${table.getChecked().length})`;
  const choices = [
    box('kesto-icon kesto-icon-eye', ticked, label('qable_export_selection_desc'), selection),
    box('kesto-icon kesto-icon-database-2', label('qable_export_all'), label('qable_export_all_desc'), everything),
  ];
  const dialog = modal.new(label('please_choose'), choices, true, [], null, { no_fullscreen: true });
}

/** Whether the server has rows that the table hasn't listed yet. A refresh brings rows, and leaves the list as it was. */
export function lacksRows(table: Renderer): boolean {
  const { rows, order } = sourceOf(table);
  const ids = Object.keys(rows);
  const listed = new Set(order.length ? order.map(String) : ids);
  return Number(table.loader?.count) > listed.size || ids.some((id) => !listed.has(id));
}

/** A failure is shown by the request, and never calls back. */
export function loadAllRows(table: Renderer, done: () => void): void {
  // It may have left the page: new content draws tables again, also behind the question.
  const paged = table.loader ?? instances[table.container.attr('data-id') ?? ''];
  if (!paged || !isOn(paged.args.RFT)) {
    done();
    return;
  }
  loader.start();
  const loaded = (): void => {
    table.ownTable = paged.table.ownTable;
    done();
  };
  paged.manually_get(loaded, true, true);
}
