import { exportHelpers, toExcel, toPrint } from './export';
import { Loader } from './loader';
import { instances } from './loader/registry';
import { Renderer } from './renderer';

/** `vrel.qable`: tables. A loader gets the rows and has the controls, its renderer draws them. */
export const qable = {
  helpers: exportHelpers,
  init: Renderer,
  instances,
  lazy: Loader,
  toExcel,
  toPrint,
};
