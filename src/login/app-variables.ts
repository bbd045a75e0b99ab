import { APP_BUILDER_DOMAIN, MAIN_DOMAIN } from '../pure/deployment';
import { isOn } from '../pure/flag';

type Bag = Record<string, any>;

/** What older sessions stored as a list. */
const OLDER = [
  'qk_languages',
  'qk_disabledLangs',
  'qk_currency',
  'timezone',
  'qk_startLang',
  'qk_currency_asterikstext',
  'qk_cacheVersion',
];
const APP_TYPE = 7;

/** Names that a session has set, and may set again. */
const ours = new Set(OLDER);

/** Each variable becomes a page global. Plug-ins may read any of them. */
export function setAppVariables(variables: Bag): void {
  fqdn = vrel.cookie.get('fqdn');
  for (const [name, value] of Object.entries(variables)) {
    if (!ours.has(name) && !isFree(name)) continue;
    ours.add(name);
    (window as Bag)[name] = value;
  }
}

/** A plain value, such as a plug-in's default, may be replaced. Anything else is code, or the browser's. */
function isFree(name: string): boolean {
  const held = Object.getOwnPropertyDescriptor(window, name);
  return held ? held.writable === true && !(held.value instanceof Object) : !(name in window);
}

export function setOlderVariables(values: Bag): void {
  const host = vrel.cookie.get('qk_auth2').split(':')[0];
  if (host) fqdn = host;
  for (const [position, name] of OLDER.entries()) (window as Bag)[name] = values[position];
  if (isOn(values[APP_TYPE])) fqdn = fqdn.replace(MAIN_DOMAIN, APP_BUILDER_DOMAIN);
  // Where today's sessions have it: the servers may send new variables, and members of a group must know whose guest it is.
  if (host && !vrel.cookie.get('fqdn')) vrel.cookie.set('fqdn', fqdn);
}
