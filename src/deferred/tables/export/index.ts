import type { Renderer } from '../renderer';
import { columnChooser } from './chooser';
import { exportModifications } from './file-texts';
import { getData, getDataByQable } from './records';
import { askForDataSource } from './which-rows';

export { toExcel } from './to-file';
export { toPrint } from './to-paper';

/** What files, paper and designed views add to `vrel.qable.helpers`. */
export const exportHelpers = {
  askForDataSource,
  exportModifications,
  /** For plug-ins. */
  getClickableHead: (table: Renderer, _unused?: unknown): JQuery => columnChooser(table).element,
  getData,
  getDataByQable,
};
