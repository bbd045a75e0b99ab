const update = (selector: string): unknown => vrel.react.react(null, null, $(selector));

/** Draws what is on the screen again, after new content or when the device was turned. */
export function reload(): void {
  if (app.customer_enabled) vrel.platforms.mobile.helpers.refresh();
  if (app.station_enabled) reloadStation();
  update('div.zurich-block');
  update('div.station-calendar');
  vrel.react.react($('#kesto-header'));
}

function reloadStation(): void {
  const { station_type: type } = app as Record<string, any>;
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
