import { HOSTS, PACKAGE_PREFIX, PREVIEWER } from './deployment';
import { getUrlParameter } from './url-parameter';

/** Shells of the platform itself: the code reader shows the showcase app, a previewer any app that it is given. */
const CODE_READER = 'com.vrelhaven.reader';
const SHOWCASE = 'com.vrelhaven.showcase';
const PREVIEWERS = [PREVIEWER, 'com.kestova.preview', 'com.brevlo.preview'];

/** The package id of the running app, by which the platform knows it. Its third part is the app key. */
export function packageId(): string {
  const switched = vrel.cookie.get('localUser.bundle');
  return switched ? packageIdOf(switched) : shownBy(withOurPrefix(ownId()));
}

/** The one that a device has when it is switched to the app with this key. */
export const packageIdOf = (appKey: string): string => shownBy(PACKAGE_PREFIX + appKey);

const shownBy = (id: string): string => (id === CODE_READER ? SHOWCASE : id);

/** Whether the app is a white-label app: a previewer belongs to no business until an app is chosen in it. */
export function isWhiteLabel(): boolean {
  return !!vrel.cookie.get('localUser.bundle') || !PREVIEWERS.includes(ownId());
}

/** Whether the address names another app than that of its host. Only the developers' host is there for all apps. */
export function isAppOfOtherHost(): boolean {
  if (globalThis.isDeviceApp || vrel.cookie.get('localUser.bundle') || location.host === HOSTS.developerWeb)
    return false;
  return isWhiteLabel() && ownId() !== idOfHost();
}

/** What the shell or the address says. Throws when a shell doesn't tell its package. */
function ownId(): string {
  if (globalThis.isDeviceApp) return BuildInfo.packageName;
  const config = getUrlParameter('config');
  return typeof config === 'string' ? config : idOfHost();
}

const idOfHost = (): string => PACKAGE_PREFIX + (globalThis.$OP ?? location.host.split('.')[0]);

/** Shells were published under other names before. */
function withOurPrefix(id: string): string {
  return globalThis.isDeviceApp
    ? id.replace('com.kestova.', PACKAGE_PREFIX).replace('com.brevlo.', PACKAGE_PREFIX)
    : id;
}
