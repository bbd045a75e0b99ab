import { safeUrl } from '../pure/safe-url';
import type { TrackingPermission } from '../types/shell';

const ASKED = 'localUser.idfa';
const DENIED = 'localUser.idfaDenied';
/** The system has apps for them. Within ours they would open as pages, and fail. */
const CALL_OR_MESSAGE = /^(tel|sms|mailto):/i;

/**
 * Opens a link outside the app, or with `inIframe` on a page of its own within the app. With `askTracking` iOS first
 * asks, once, whether the app may track its user. Addresses that would run code are refused: links come from anybody.
 */
export function external(url: string, askTracking = false, inIframe = false, systemBrowser = false): void {
  const address = safeUrl(url);
  const tracking = askTracking === true && trackingPermission();
  if (!address) console.warn('This address is not opened:', url);
  else if (tracking)
    askForTracking(tracking)
      .catch((error) => vrel.log('Tracking permission:', error))
      .then(() => {
        vrel.cookie.set(ASKED, 1);
        external(url, false, inIframe, systemBrowser);
      });
  else if (CALL_OR_MESSAGE.test(address) || isRefusedByAndroid(address)) openOutside(address, true);
  else if (inIframe === true) vrel.try(() => openInFrame(address));
  else openOutside(address, systemBrowser === true || vrel.cookie.get(DENIED) === '1');
}

/** The shell's question, as long as it was not asked on this device. */
function trackingPermission(): TrackingPermission | undefined {
  const isOpen = isDeviceApp && platform === 'IOS' && vrel.cookie.get(ASKED) !== '1';
  return isOpen ? globalThis.cordova?.plugins?.idfa : undefined;
}

async function askForTracking(tracking: TrackingPermission): Promise<void> {
  const { TRACKING_PERMISSION_NOT_DETERMINED: open, TRACKING_PERMISSION_DENIED: denied } = tracking;
  const { trackingLimited, trackingPermission } = await tracking.getInfo();
  if (trackingLimited || (trackingPermission !== open && trackingPermission !== denied)) return;
  if ((await tracking.requestPermission()) === denied) vrel.cookie.set(DENIED, 1);
}

/** Web views of Android show no unencrypted pages. */
function isRefusedByAndroid(url: string): boolean {
  return isDeviceApp && platform === 'ANDROID' && /http:\/\//i.test(url) && !/https:\/\//i.test(url);
}

/** Shows the link in a frame on a new page. Of the app only the way back stays above it. */
function openInFrame(url: string): void {
  const { swiper } = vrel.plugins;
  swiper.delete_all_from_here();
  swiper.new({ 'data-external-iframe': 1, 'data-delete-on-swipe-back': 1 });
  const frame = document.createElement('iframe');
  frame.src = url;
  const scale = Number(container.attr('data-s')) || 1; // the page's own, which enlarges the frame too
  frame.style.cssText = `display: block; border: 0; width: 100%; min-height: calc((100vh - 46px) / ${scale})`;
  container.css('padding-bottom', 0).append(frame);
  vrel.css.new(FRAME_STYLE, 'external-iframe-css', () => $(swiper.getActive()).has(frame).length > 0);
}

/** The heights must win over those that a business has designed. */
const FRAME_STYLE = `
  .kesto-element-headers { min-height: 0 !important; height: calc(46px + env(safe-area-inset-top, 0px)) !important }
  .kesto-element-headers *, .kesto-element-bars, .kesto-element-bars * { visibility: hidden }
  .kesto-element-headers [data-designer="back_container"],
  .kesto-element-headers [data-designer="back_container"] * { visibility: visible }`;

function openOutside(url: string, inSystemBrowser: boolean): void {
  const tab = globalThis.cordova?.plugins?.browsertab;
  if (!isDeviceApp) openWindow(url);
  else if (inSystemBrowser) openView(url, '_system');
  else if (!tab) openView(url, '_blank');
  else
    tab.isAvailable(
      (isAvailable) => {
        if (isAvailable) tab.openUrl(url, () => tellFailure(label('browser_tab_failed')));
        else openView(url, '_blank');
      },
      () => tellFailure(label('browser_tab_unknown')),
    );
}

function openView(url: string, target: '_system' | '_blank'): void {
  try {
    cordova.InAppBrowser.open(url, target, 'location=no');
  } catch {
    openWindow(url);
  }
}

/** The opened page must not get hold of the app's. */
function openWindow(url: string): void {
  window.open(url, '_blank', 'location=no,noopener');
}

function tellFailure(text: string): void {
  vrel.toast.new(text, icon.danger, 'danger');
}
