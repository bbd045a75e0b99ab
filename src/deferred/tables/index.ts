import { exportHelpers, toExcel, toPrint } from './export';
import { Loader } from './loader';
import { instances } from './loader/registry';
import { Renderer } from './renderer';
import { customPrint, customToExcel, StaticTable } from './static';
import { outputModifications } from './static/output-modifications';

/** `vrel.qable`: tables. A loader gets the rows and has the controls, its renderer draws them. */
export const qable = {
  custom: StaticTable,
  customPrint,
  customToExcel,
  helpers: { ...exportHelpers, outputModifications },
  init: Renderer,
  instances,
  lazy: Loader,
  toExcel,
  toPrint,
};
