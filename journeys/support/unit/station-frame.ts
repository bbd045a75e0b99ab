import { onTestFinished, vi } from 'vitest';

const BUILT_IN = ['all', 'dashboard', 'settings', 'customize', 'contentPlayer'];

/** A module of orders with no more than the frame needs. */
export const requestsModule = (more: object = {}): any => ({
  dashboard: true,
  init: vi.fn(),
  temp_data: { intervals: { getOrders: null } },
  helpers: { isMyOffer: () => true },
  ...more,
});

/**
 * Starts the station of a unit test with these modules, on a clock of its own and without servers. Returns what stands
 * in for the redraw, and a way to send the station's signal.
 */
export function startStation(modules: Record<string, any> = {}, { view = 'default', name = 'Kitchen' } = {}) {
  const { station } = vrel.platforms;
  vi.useFakeTimers();
  const rerender = vi.spyOn(vrel.station, 'rerender').mockImplementation(() => {});
  const poll = vi.spyOn(vrel.app.polling, 'poll').mockImplementation(() => {});
  vi.spyOn(vrel.app, 'isApp').mockReturnValue(false);
  const listen = vi.spyOn(vrel.firebase.database.prototype, 'get').mockImplementation(() => {});
  onTestFinished(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
    for (const key of Object.keys(station.modules)) if (!BUILT_IN.includes(key)) delete station.modules[key];
    station.modules.all.temp_data.intervals['station-header-time'] = null;
    globalThis.$StationDashboardGetters = undefined;
    vrel.modal.closeAll();
    localStorage.clear();
    history.replaceState(null, '', '/');
  });

  document.body.innerHTML = '<div id="main"><div id="content" class="main station"></div></div>';
  Object.assign(app, { station_enabled: true, id_station: 3, station_opts: { view }, station_sync_polled: undefined });
  Object.assign(station.modules, modules);
  username = name;
  station.init().init();
  const signal = (value: unknown): void => (listen.mock.lastCall as any)[3]('3', value);
  return { rerender, poll, signal };
}
