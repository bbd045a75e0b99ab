import { appId, isGroupApp, isWhiteLabelApp } from '../core/running-app';
import { values as tests } from '../core/values';

/** The paths of one customer. */
interface CustomerPaths {
  downloads: string;
  qrcodes: string;
  orders: string;
  archive: string;
  profiles: string;
  data: string;
  messages: string;
  statistics: string;
}

/** Where the data of the running app and of its customer lies, and what is being listened to. */
export const data = {
  refs_roots(): { app_root: string } {
    const root = isGroupApp() ? 'group_data' : 'hotel_data';
    return { app_root: `${root}/${whitelabel.connect.uid}` };
  },

  /** The paths of the current customer; nothing when there is none. They change when a guest registers. */
  refs(): CustomerPaths | undefined {
    const { auth } = vrel.firebase;
    if (!auth.user) return undefined;
    const { uid } = auth.user;
    const root = auth.isRealUser() ? 'user_data' : 'temp_user_data';
    return {
      downloads: `${root}/downloads/${uid}`,
      qrcodes: `${root}/qrcodes/${uid}`,
      orders: `${root}/orders/${uid}`,
      archive: `${root}/archive/${uid}`,
      profiles: `${root}/profiles/${uid}`,
      data: `${root}/data/${uid}`,
      /** Stations write here without knowing whether the customer has an account. */
      messages: `temp_user_data/messages/${uid}`,
      ...data.noAuth_refs(),
    };
  },

  noAuth_refs(): { statistics: string } {
    const isWhiteLabel = isWhiteLabelApp();
    const key = isWhiteLabel ? appId().replace(/\./g, '_') : getFqdn(true);
    return { statistics: `statistics/${key}` };
  },

  /** The live listeners by path; `polling` holds the wrapper that synchronises the session. */
  listeners: {} as Record<string, any>,
  /** Key of the record that was written last. */
  lastID: null as string | null,

  helpers: {
    /** Follows keys, joined by ":::", into nested records. A missing one is skipped and reported in `BREAK`. */
    getDeepValue(path: string, values: Record<string, any>, fallback?: any): { FOUND: any; BREAK: boolean } {
      const [first, ...keys] = path.split(':::');
      const orElse = (found: any): any => fallback ?? found;
      let found = values[first];
      if (!tests.isset(found, true)) return { FOUND: orElse(found), BREAK: true };
      let isBroken = false;
      for (const key of keys) {
        const next = found[key];
        if (next === undefined || next === null) isBroken = true;
        else found = next;
      }
      return { FOUND: isBroken ? orElse(found) : found, BREAK: isBroken };
    },
  },
};
