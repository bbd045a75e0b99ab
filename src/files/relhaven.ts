import { vrel } from '../library/namespace';
import { oldFile } from '../pure/old-file';

Object.assign(window, {
  vrel,
  design: 479,
  building: 1,
  customer: oldFile(),
  push: oldFile(),
  station: oldFile(),
  view: oldFile(),
});
