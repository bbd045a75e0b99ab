import { own } from '../../../pure/own';
import { sameId } from '../../../pure/same-id';
import { local } from '../../apps/record';
import { unobserved } from '../../content/view/observe';
import { isPublicViewActive } from '../../core/running-app';
import { readValue } from '../../identity/database';
import type { ViewData } from '../shown-view/show';
import type { View } from './view-link';

/** What the device keeps of an app, so that its start view is there at once. */
interface StoredView {
  public: ViewData;
  /** The stamp that it had. */
  ts: unknown;
  /** When it was known to be current, in Unix seconds. */
  lastLoad: number;
  /** The link that named it. */
  qr: string;
  /** Only of member apps. */
  settings?: Record<string, any>;
}

export const storedView = (uid: string): Partial<StoredView> | undefined => own(whitelabel.data?.hotel_data, uid);

/** Keeps a view that has just been read for the next start. */
export function storeView({ uid }: View, link: string, data: ViewData, ts: unknown): void {
  storeOfApp(uid, { public: unobserved(data), ts, lastLoad: time.timestamp.UTC(), qr: link });
}

/** A visited app has no place for the views of others until its own settings are there. */
export function storeOfApp(uid: string, values: Partial<StoredView>): void {
  if (!whitelabel.data.hotel_data && isPublicViewActive()) return;
  whitelabel.data.hotel_data ??= {};
  whitelabel.data.hotel_data[uid] = { ...storedView(uid), ...values };
  local.save();
}

/** There is no start view any more. Of a member app nothing else is kept. */
export function forgetView(uid: string, isOwn: boolean): void {
  if (!storedView(uid)) return;
  whitelabel.data.hotel_data[uid] = isOwn ? { ...storedView(uid), public: undefined } : null;
  local.save();
}

/** Waits for changes of a view that is stored: only its stamp is followed. */
export function followStamp({ uid, path }: View, answered: (isCurrent: boolean) => void): void {
  readValue(`${path}/ts`, 'on', (stamp) => {
    const stored = storedView(uid);
    const isCurrent = sameId(stored?.ts, stamp);
    if (stored && isCurrent) stored.lastLoad = time.timestamp.UTC();
    answered(isCurrent);
  });
}
