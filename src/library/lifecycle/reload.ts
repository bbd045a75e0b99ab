import { react, renew } from '../core/react';
import { mobile } from '../customer/mobile';

const update = (selector: string): void => renew($(selector));

/** Draws what is on the screen again, after new content or when the device was turned. */
export function reload(): void {
  if (app.customer_enabled) mobile.helpers.refresh();
  if (app.station_enabled) reloadStation();
  update('div.zurich-block');
  update('div.station-calendar');
  react.react($('#kesto-header'));
}

function reloadStation(): void {
  const { station_type: type } = app;
  if (!type || type === 'default' || type === 'station') {
    update('div.order');
    return;
  }
  vrel.try(
    () => {
      const module = vrel.platforms.station.modules[type];
      module.rerender = true;
      module.steps.openSubModule(module.activeSubModule);
    },
    (error) => console.error('ERR:', error),
  );
  update('[data-content-player="1"]');
}
