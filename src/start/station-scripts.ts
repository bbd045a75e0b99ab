import { addDeferredScript } from '../pure/deferred-script';
import { pageAddresses } from '../pure/deployment';
import { plainStore } from '../pure/plain-store';

/** A station is made of these. Without them its orders would wait until the app proper has begun. */
const SCRIPTS = ['deferred', 'tools'];

/** Only where staff are logged in: the browser has kept the scripts then, and they take nothing of the library's line. */
export function fetchForStation(): void {
  if (plainStore.get('room') === 'station')
    for (const script of SCRIPTS) addDeferredScript(pageAddresses().delivery, script);
}
