import { isOn } from '../../../pure/flag';
import { guarded } from '../../../pure/run-all';
import { moduleOf } from '../frame/helpers';

/** Whatever wants fresh orders calls this. The module that is responsible for what is on the screen fetches them. */
export function rerender(): void {
  if (guarded(askStationType)) return;
  // The bar stays while the side menu marks other entries, such as the language picker: it is the one to ask.
  guarded(() => getOrders(moduleOf($('.station-head-btn.active').attr('data-key') ?? '')));
}

/** A kind of station may be a module itself, which then comes first. True when nothing is left to do. */
function askStationType(): boolean {
  const type = moduleOf(app.station_type ?? '');
  if (!type) return false;
  if (type.getOrders) return getOrders(type);
  // A module that fills the page stays too, whatever the side menu marks.
  const page = moduleOf($('.fullscreen-module').attr('data-module-id') ?? vrel.active.page());
  return !!page && (getOrders(page) || isOn(type.customInit));
}

/** A mere flag in its place says that another module fetches for this one. */
function getOrders(module?: Record<string, any>): boolean {
  if (typeof module?.getOrders !== 'function') return false;
  module.getOrders();
  return true;
}
