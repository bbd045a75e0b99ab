import { box } from '../../../library/ui/elements/display/tiles';
import { modal } from '../../../library/ui/modal';
import type { Renderer } from '../renderer';
import { isAllTicked } from '../renderer/ticks';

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
    loader.start();
    loadAllRows(table, () => {
      loader.stop();
      // It may have been cancelled meanwhile, or answered by an earlier click.
      if (!dialog[0].isConnected || dialog.is('[data-success]')) return;
      modal.close(dialog, true);
      chosen(true);
    });
  };
  const ticked = `${label('qable_export_selection')} (${table.getChecked().length})`;
  const choices = [
    box('kesto-icon kesto-icon-eye', ticked, label('qable_export_selection_desc'), selection),
    box('kesto-icon kesto-icon-database-2', label('qable_export_all'), label('qable_export_all_desc'), everything),
  ];
  const dialog = modal.new(label('please_choose'), choices, true);
}

function loadAllRows(table: Renderer, done: () => void): void {
  if (table.loader) table.loader.manually_get(done, true, true);
  else done();
}
