import { version } from '../../package.json';
import type { WhiteLabelReply } from '../../src/types/white-label';
import { appByKey } from '../business/apps';
import { pluginLists } from '../business/plugins';
import type { Call } from '../server/call';
import { masked } from '../server/masked';
import type { Route } from '../server/route';

/** How many error reports of clients are kept. */
const MAX_REPORTS = 200;

/** What every start of the app asks first, and how it tells of errors. */
export const startRoutes: Route[] = [
  ['GET', 'MAIN', 'api/whitelabel/get/*', whiteLabel],
  ['GET', 'MAIN', 'kesto-ping', () => {}],
  ['POST', 'MAIN', 'api/v4/ErrorHandler/Set', keepReport],
];

/** The order of members must not change: a changed text makes every client reload. */
async function whiteLabel({ state, host, matched: [key] }: Call): Promise<WhiteLabelReply> {
  const app = appByKey(state.apps, key);
  if (!app) return {};
  return {
    app_version: version,
    plugins: await pluginLists(app.plugins),
    qk_startLang: app.settings.qk_startLang,
    data: {
      qk_onesignal_app_id: app.qk_onesignal_app_id,
      qk_register_domain: host,
      $links: { station: `http://station.localhost:${state.ports.app}` },
      qk_app_icon: app.qk_app_icon,
    },
  };
}

function keepReport({ state, form }: Call): void {
  state.reports.push({ time: Date.now(), ...masked(form.fields) });
  state.reports.splice(0, state.reports.length - MAX_REPORTS);
}
