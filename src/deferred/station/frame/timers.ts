import { react } from '../../../library/core/react';
import { pollEvery } from '../../../library/lifecycle/session/polling';

const ORDER_CHECK = 15_000;

/** The clock, and the check that fetches orders when no signal has come for a while. A second start adds neither. */
export function startTimers(): void {
  const { all, requests } = vrel.platforms.station.modules;
  all.temp_data.intervals['station-header-time'] ||= window.setInterval(tick, 1000);
  requests.temp_data.intervals.getOrders ||= window.setInterval(checkOrders, ORDER_CHECK);
}

/** The module that was opened last decides how often content and orders are asked for. */
export function restartTimers(module: { pollingTimer?: number; getOrdersTimer?: number }): void {
  const { intervals } = vrel.platforms.station.modules.requests.temp_data;
  pollEvery(module.pollingTimer);
  clearInterval(intervals.getOrders);
  intervals.getOrders = window.setInterval(checkOrders, module.getOrdersTimer || ORDER_CHECK);
}

function tick(): void {
  react.react($('#kesto-header'), 'div.station-header-time');
}

function checkOrders(): void {
  if (time.timestamp.UTC() - app.station_gotOrders >= app.timers.station_autoGetOrders) vrel.station.rerender();
}
