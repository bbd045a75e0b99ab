import { digestMark } from './digest-mark';

/** Where a deferred script lies below the base of the delivered files. */
export function deferredAddress(base: string, name: string): string {
  return `${base}script/custom2/${name}.js?${__VERSION__}&${digestMark(__DEFERRED__[name])}`;
}

/** Starts the download. The browser compares the content with the digest; all that the script does is enter `$DEFERRED`. */
export function addDeferredScript(base: string, name: string): HTMLScriptElement {
  const script = document.createElement('script');
  script.integrity = __DEFERRED__[name];
  script.crossOrigin = 'anonymous';
  script.src = deferredAddress(base, name);
  return document.head.appendChild(script);
}

/** The script with the words of a language. English has none: it comes with the library. */
export function textsScript(language: unknown): `texts_${string}` | undefined {
  const name = `texts_${language}` as const;
  return name in __DEFERRED__ ? name : undefined;
}

/** For a script on demand. Its styles stand before the sheets of plug-ins and of the business, which win. */
export function addStyles(styles: string): void {
  $('<style>').text(styles).insertAfter('#deferred-style');
}
