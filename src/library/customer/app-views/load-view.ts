import type { ViewData } from '../shown-view/apply';
import { readView } from './read-view';
import { newStatistic } from './scan-record';
import { storeView } from './stored-view';
import type { View } from './view-link';

/** What differs between the roads to a start view. */
export interface Road {
  /** Puts the view on the screen, if it is wanted there. */
  show(data: ViewData, isFirst: boolean): void;
  useSettings(settings: Record<string, any> | null): void;
  /** The loading is over. */
  finalize(): void;
}

/** Loads a start view, once or with all its changes, and stores it for the next start. */
export function loadView(view: View, link: string, mode: 'on' | 'once', road: Road): void {
  let isFirst = mode === 'on';
  const use = (data: ViewData, ts: unknown): void => {
    storeView(view.uid, { public: data, ts, lastLoad: time.timestamp.UTC(), qr: link });
    road.show(data, isFirst);
    isFirst = false;
    readSettings(view.uid, (settings) => {
      road.useSettings(settings);
      road.finalize();
    });
    newStatistic(view.id);
    vrel.appflow.ready('whitelabel');
  };
  readView(view, mode, use, road.finalize);
}

export function readSettings(uid: string, use: Road['useSettings']): void {
  const path = `hotel_data/${uid}/settings`;
  new vrel.firebase.database().expose().get(path, 'once', 'value', (_key, settings) => use(settings));
}
