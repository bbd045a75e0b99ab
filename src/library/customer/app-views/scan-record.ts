import { deepMerge } from '../../../pure/deep-merge';
import { deferredScripts } from '../../core/deferred-scripts';
import { firebase } from '../../identity/firebase';

/** Tells the platform that a view was opened, by which device and whom. */
export function newStatistic(view: string | number): void {
  vrel.try(() => {
    const { auth, data, database } = firebase;
    const profile = auth.user && auth.isRealUser() ? auth.user_data?.profile : undefined;
    const record = deepMerge({}, device, { ts: time.timestamp.UTC(), profile: profile ?? {} });
    const path = `${data.noAuth_refs().statistics}/scannedViews/${view}`;
    deferredScripts.when('client', () => vrel.try(() => new database().expose().push(path, record)));
  });
}
