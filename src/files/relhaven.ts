import { hooks as barHooks } from '../library/content';
import { addDeferredMembers } from '../library/deferred-members';
import { vrel } from '../library/namespace';
import { hooks } from '../library/server';
import { oldFile } from '../pure/old-file';
import { shared } from './shared';

Object.assign(window, {
  vrel,
  ...hooks,
  ...barHooks,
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
