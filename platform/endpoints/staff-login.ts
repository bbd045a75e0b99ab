import { settingsOf } from '../business/apps';
import { isStaff, openSession, type Session } from '../business/sessions';
import { Failure } from '../hosted/failure';
import type { Call } from '../server/call';
import { findSession } from '../server/caller';
import type { Route } from '../server/route';

/** Logins of staff and of guests who live in a room. */
export const staffLoginRoutes: Route[] = [
  ['POST', 'MAIN', 'api/token/get', logIn],
  ['POST', 'CLOUD', 'api/__TOKENIZER__/VerifyToken', verify],
  ['POST', 'CLOUD', 'api/__TOKENIZER__/Logout', logOut],
];

/** A scanned code of this kind names another app, to which the device shall switch. */
const SWITCH = 'uqhof-eiqptg-06535725-';

function logIn({ state, form }: Call): object {
  const [code, accessToken] = [form.text('qrcode'), form.text('darida')];
  if (code.startsWith(SWITCH)) return { app_switcher: code.slice(SWITCH.length) };
  const everybody = state.apps.flatMap((app) => app.people.map((person) => ({ app, person })));
  const found = everybody.find(({ app, person }) => {
    if (accessToken) return person.accessToken === accessToken;
    if (code) return person.mailCode === code;
    return app.key === form.text('app_id') && LOGIN.every((name) => person[name] === form.text(name));
  });
  if (!found) throw new Failure(401, 'Invalid login');
  const { token1, token2 } = openSession(state.sessions, found.app, found.person);
  const { qk_app_type, fqdn } = found.app.settings;
  return { Token1: token1, Token2: token2, qk_app_type, fqdn, displayName: found.person.displayName };
}

const LOGIN = ['type', 'username', 'password'] as const;

/** Each member of `appData` becomes a name of the page. */
function verify(call: Call): object {
  const session = findSession(call);
  if (!session) return { auth: [{}, false] };
  const { app, person } = session;
  const settings = settingsOf(call.state, app);
  const { qk_languages, qk_startLang, timezone, global_settings } = settings;
  return {
    appData: {
      qk_languages,
      qk_disabledLangs: '',
      qk_currency: app.currency,
      timezone,
      qk_startLang,
      qk_currency_asterikstext: '',
      qk_cacheVersion: '1',
    },
    auth: [isStaff(session) ? stationRecord(session) : { id: 0, t: session.checkOut }, true],
    room: person.type,
    name: person.displayName ?? person.username,
    hotel: app.key,
    building: person.buildings,
    color: global_settings.mobile_color,
  };
}

function stationRecord({ app, person }: Session): object {
  const { id, name } = app.stations[String(person.station)];
  return { id, station_type: 'station', station_name: name, t: '' };
}

function logOut(call: Call): object {
  const session = findSession(call);
  call.state.sessions = call.state.sessions.filter((other) => other !== session);
  return {};
}
