// What the page runs in. Every export is a page name.

/** All names that browsers gave to the end of an animation, to be bound at once. For plug-ins. */
export const animation_end =
  'webkitAnimationEnd mozAnimationEnd MSAnimationEnd oanimationend animationend animationEnd';

export const isMobileSize = (): boolean => window.innerWidth < 480;
/** For plug-ins. */
export const isTabletSize = (): boolean => window.innerWidth <= 768;
export const isDesktop = (): boolean => window.innerWidth > 1024;

export const isIEold = (): boolean => names('MSIE');
export const isIEnew = (): boolean => names('Trident/');
export const isInternetExplorer = (): boolean => names('MSIE ') || isIEnew();
export const isFirefox = (): boolean => names('Firefox');
/** The old engine alone: the new one calls itself "Edg". */
export const isEdge = (): boolean => names('Edge');

/** A browser says its own name behind what all of them begin with. */
const names = (mark: string): boolean => navigator.userAgent.indexOf(mark) > 0;

export const isMobileSafari = (): boolean => isApple() && navigator.userAgent.includes('AppleWebKit');
export const isMobileAppIOS = (): boolean => isDeviceApp && platform === 'IOS';

/** The system of a phone or tablet: the shell's word in the installed app, a guess in a browser. */
export function getMobileOS(): typeof platform | undefined {
  if (isDeviceApp) return platform;
  if (/android/i.test(navigator.userAgent || navigator.vendor)) return 'ANDROID';
  // Old Microsoft phones claimed to be iPhones.
  return isApple() && !isInternetExplorer() ? 'IOS' : undefined;
}

const isApple = (): boolean => /iPad|iPhone|iPod/.test(navigator.userAgent);
