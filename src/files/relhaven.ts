import { addDeferredMembers } from '../library/deferred-members';
import { hooks } from '../library/hooks';
import { vrel } from '../library/namespace';
import { oldFile } from '../pure/old-file';
import { shared } from './shared';

Object.assign(window, {
  vrel,
  ...hooks,
  design: 479,
  building: 1,
  customer: oldFile(),
  push: oldFile(),
  station: oldFile(),
  view: oldFile(),
  mySwiper: null,
  $SHARED: shared,
});
addDeferredMembers();
