import { isAsked } from '../../../pure/url-parameter';

/** The first phones with a notch, which style sheets leave room for. */
const NOTCHED = new Set(
  ['10,6', '11,2', '11,4', '11,6', '11,8', '12,1', '12,3', '12,5', '13,1', '13,2', '13,3', '13,4'].map(
    (id) => `iPhone${id}`,
  ),
);
/** Width, pixel ratio and height of their screens, for simulators. */
const SCREENS = new Set(['375 3 768', '375 3 812', '414 2 896', '414 2 852', '414 3 896']);

const system = () => (isDeviceApp ? undefined : getMobileOS());

function isFromHomeScreen(): boolean {
  if (system() !== 'IOS') return false;
  const isAlone = ['standalone', 'fullscreen'].some((mode) => matchMedia(`(display-mode: ${mode})`).matches);
  const screen = [window.innerWidth, window.devicePixelRatio, window.innerHeight].join(' ');
  return isAlone || !!(navigator as { standalone?: boolean }).standalone || SCREENS.has(screen);
}

function isNotchedDevice(): boolean {
  const model = String(device.model ?? '');
  return NOTCHED.has(model) || Number(model.replace('iPhone', '').replace('iphone', '').replace(',', '.')) > 10;
}

/** Marks the page for phones whose screen edges are taken. */
export function markDevice(): void {
  if (isAsked('websimulator') || isAsked('xsimulator')) return;
  const page = document.documentElement.classList;
  if (isFromHomeScreen()) device.model = 'iPhone10,6';
  if (system() === 'IOS') page.add('WEB-IOS-IPHONE-X');
  if (system() === 'ANDROID') page.add('WEB-IOS-IPHONE');
}

/** Lets the page reach under the notch. */
export function coverNotch(): void {
  const isNotched = isDeviceApp ? isNotchedDevice() : isFromHomeScreen();
  if (!isNotched && !isAsked('xsimulator')) return;
  const metas = {
    'apple-mobile-web-app-status-bar-style': 'black-translucent',
    viewport: 'viewport-fit=cover, width=device-width, initial-scale=1.0, user-scalable=no',
  };
  for (const [name, content] of Object.entries(metas).reverse()) {
    $(`meta[name="${name}"]`).remove();
    $('<meta>', { name, content, 'data-vrel': 1 }).prependTo(document.head);
  }
  document.documentElement.classList.remove('WEB-IOS-IPHONE-X');
  document.documentElement.classList.add('IOS-IPHONE-X');
}
