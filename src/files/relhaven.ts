import { hooks as barHooks } from '../library/content';
import { vrel } from '../library/namespace';
import { hooks } from '../library/server';
import * as tables from '../library/texts/tables';
import { oldFile } from '../pure/old-file';

Object.assign(window, {
  vrel,
  ...hooks,
  ...barHooks,
  ...tables,
  design: 479,
  building: 1,
  customer: oldFile(),
  push: oldFile(),
  station: oldFile(),
  view: oldFile(),
  mySwiper: null,
});
