import { ping } from './reach';

/** So many pings in a row must contradict the state before it changes. */
const CERTAIN = 4;

/** Whether the app works without the platform. With `check` the main servers are asked, and the callback is told. */
export function kesto_is_offline(): boolean;
export function kesto_is_offline(check: true, callback: (isReachable: boolean) => void, markOffline?: boolean): void;
export function kesto_is_offline(
  check?: true,
  callback?: (isReachable: boolean) => void,
  markOffline?: boolean,
): unknown {
  if (check !== true) return [marks().offline, marks().forceOffline].includes('1');
  ping((isReachable) => {
    if (!isReachable && markOffline === true) {
      kesto_we_are_offline();
      kesto_create_offline_interval();
    }
    callback?.(isReachable);
  });
}

export const kesto_is_online = (): boolean => !kesto_is_offline();

export function kesto_we_are_offline(): void {
  marks().offline = '1';
}

export function kesto_we_are_online(): void {
  marks().offline = '0';
  kesto_call_function('offline_capability', 'tasks_check');
}

/** Watches the connection until the state has changed, or until the app turns out to be online. */
export function kesto_create_offline_interval(): void {
  if (globalThis.$KESTO_OFFLINE_INTERVAL_RUNNING) return;
  globalThis.$KESTO_OFFLINE_INTERVAL_RUNNING = true;
  const stop = (): void => {
    globalThis.$KESTO_OFFLINE_INTERVAL_RUNNING = false;
  };
  let contradictions = 0;

  const look = (): void =>
    ping((isReachable) => {
      const isOffline = kesto_is_offline();
      if (isReachable !== isOffline) {
        contradictions = 0;
        if (isReachable) stop();
        else setTimeout(look, 2000);
      } else if (++contradictions < CERTAIN) setTimeout(look, 1500);
      else {
        stop();
        if (isReachable) kesto_we_are_online();
        else kesto_we_are_offline();
      }
    });
  look();
}

/** The state stands on the page, where style sheets see it too. `forceOffline` is for plug-ins to set. */
const marks = (): DOMStringMap => document.body.dataset;
