import { MAIN_DOMAIN, PACKAGE_PREFIX } from '../pure/deployment';
import { isUnset } from '../pure/nothing';

// Host, page address and mail addresses. Every export is a page name.

/** The cloud host of the running app; with underscores it is part of paths in the realtime database. */
export function getFqdn(asUnderscore = false, asMakerDomain = false): string {
  const host = asMakerDomain && fqdn ? `${fqdn.split('.').slice(0, 2).join('.')}.${MAIN_DOMAIN}` : fqdn;
  return asUnderscore ? host.replace(/\./g, '_') : host;
}

/** A customer's mail address as people know it: accounts carry the app's package id behind it. */
export function fixEmailDomain(email: string | null | undefined): string {
  const [address, suffix] = (email ?? '').split(`.${PACKAGE_PREFIX}`);
  return suffix === undefined && globalThis.$DOMAIN ? address.replace(globalThis.$DOMAIN, '') : address;
}

/** Takes a parameter out of the page's address. The page stays as it is, and so does an address without it, to the letter. */
export function removeUrlParameter(name: string): void {
  if (new URLSearchParams(location.search).has(name)) replaceUrlParameter(name);
}

/** Sets or removes a parameter in the page's address. The page stays as it is. */
export function replaceUrlParameter(name: string, value?: unknown): void {
  const address = new URL(location.href);
  address.search = changedQuery(name, value);
  try {
    history.replaceState(history.state, '', address);
  } catch {
    // a page that was opened from a file keeps its address
  }
}

/** Opens the page, or the given one, with the parameter in its address. For plug-ins. */
export function putUrlParameter(name: string, value?: unknown, base?: string): void {
  const address = new URL(base || location.href, location.href);
  address.search = changedQuery(name, value);
  if (!base) address.hash = '';
  location.assign(address);
}

/** The page's query with the parameter at its end. The value may bring more parameters along, so it stays as it is. */
function changedQuery(name: string, value: unknown): string {
  const others = new URLSearchParams(location.search);
  others.delete(name);
  return [others.toString(), isUnset(value) ? '' : `${name}=${value}`].filter(Boolean).join('&');
}
