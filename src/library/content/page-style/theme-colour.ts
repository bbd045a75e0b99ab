import { fromPalette } from '../../ui/read-colour';

/** Colours the browser's own bars. An installed app has none. */
export function setMetaThemeColor(colour: unknown): void {
  if (isDeviceApp || !colour) return;
  const shown = fromPalette(String(colour));
  const present = $('meta[name="theme-color"]');
  if (present.get().some((meta) => meta.getAttribute('content') === shown)) return;
  present.remove();
  $('<meta name="theme-color">').attr('content', shown).appendTo(document.head);
}
