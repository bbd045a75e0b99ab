import { isPresent } from '../../../pure/url-parameter';

/** Another page shows the station in a frame, for one order. */
export const isEmbedded = (): boolean => isPresent('sales_id');
