import { isStationPage } from '../../../pure/station-page';
import { clarifyOrder } from './answers/clarify';
import { setComment } from './answers/comment';
import { editOrder } from './answers/edit';
import { orderHelp } from './answers/help';
import { withNewestRows } from './answers/newest-rows';
import { statusChanges } from './answers/status';
import { onCancelArray, reduceDashboardAmount } from './answers/tools';
import { assignment } from './assignment';
import { isEmbedded } from './embedded';
import { getOrderTitle } from './title';

export { rerender } from './rerender';

export const orderActions = {
  ...statusChanges,
  editOrder,
  clarifyOrder,
  setComment,
  orderHelp,
  withNewestRows,
  onCancelArray,
  reduceDashboardAmount,
};

export const orderHelpers = { ...assignment, getOrderTitle, isEmbedded, isStationEnabled: isStationPage };
