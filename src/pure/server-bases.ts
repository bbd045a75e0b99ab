import { BETA_CLUSTER, HOSTS, pageAddresses } from './deployment';
import { packageId } from './package-id';

const DOMAIN = 'localUser.qk_register_domain';
const DOMAIN_OWNER = 'localUser.qk_register_domain_of';

/** Points the four bases of the main servers and the station web host at one host. */
export function useServers(host: string): void {
  const base = `${protocol}//${host}/`;
  Object.assign(options.uri, { wp: base, wp2: base, wp_dev: base, wp2_dev: base });
}

/** The address of a path on a cloud host. While a developer works on the page, the developers' own host answers. */
export function cloudUrl(path: string, host: string | undefined): string {
  const isDeveloper = options.mod.dev && location.host === HOSTS.developerWeb;
  return `${protocol}//${isDeveloper ? HOSTS.developerCloud : host}/${path}`;
}

/** A host name with an optional port: the only form in which a register domain is believed. */
export function isHost(text: unknown): text is string {
  return typeof text === 'string' && /^[a-z0-9]([a-z0-9.-]*[a-z0-9])?(:\d{1,5})?$/i.test(text);
}

export const isBeta = (): boolean => vrel.cookie.get('localUser.beta') === '1';

export const isBetaPage = (): boolean => location.host.split('.')[1] === BETA_CLUSTER;

/** Whether a developer works on the page: on the developers' web host, or straight from a checkout. */
export const isDeveloperPage = (): boolean =>
  !globalThis.isDeviceApp &&
  options.mod.dev &&
  (location.host === HOSTS.developerWeb || (location.protocol === 'file:' && location.href.includes('Desktop/GIT')));

/**
 * Chooses the servers of this start. What this app's last white-label reply named wins over the build's own
 * configuration, if it lies in the domain of the `trusted` host; beta and developer mode win over both.
 */
export function chooseServers(trusted = globalThis.$QK_REGISTER_DOMAIN || pageAddresses().registerDomain): void {
  if (globalThis.$QK_REGISTER_DOMAIN) useServers(globalThis.$QK_REGISTER_DOMAIN);
  const last = lastServers();
  if (isBeside(trusted, last)) useServers(last);
  if (isBeta()) {
    useServers(HOSTS.beta);
    vrel.debug = true;
  } else if (isDeveloperPage()) useServers(HOSTS.developer);
}

/** The host that this app's last reply has named, wherever it lies. */
function lastServers(): string | undefined {
  const stored = vrel.cookie.get(DOMAIN);
  return isHost(stored) && !isDomainOfOtherApp() ? stored : undefined;
}

/**
 * The host that the last reply has named, while other servers are in use: in another domain it counts only once it has been
 * named again. What has come from there may be on the device.
 */
export function serversElsewhere(): string | undefined {
  const last = lastServers();
  return last && options.uri.wp !== `${protocol}//${last}/` ? last : undefined;
}

/**
 * Whether a stored text is a host in the domain of the trusted one. Any script that has ever run in the page can have
 * written it, and must not bring the code of all later starts.
 */
export function isBeside(trusted: string, stored: unknown): stored is string {
  const nameOf = (host: string): string => host.split(':')[0].toLowerCase();
  const domain = nameOf(trusted).replace(/^[^.]+\.(?=.*\.\D|localhost$)/, '');
  return isHost(stored) && `.${nameOf(stored)}`.endsWith(`.${domain}`);
}

/** Keeps the register domain for the next start of this app. Another app on the same page must not take its code there. */
export function keepRegisterDomain(host: string): void {
  vrel.cookie.set(DOMAIN, host);
  vrel.cookie.set(DOMAIN_OWNER, packageId());
}

/** Older versions noted no owner. */
function isDomainOfOtherApp(): boolean {
  const owner = vrel.cookie.get(DOMAIN_OWNER);
  return !!owner && owner !== packageId();
}
