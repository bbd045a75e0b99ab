const PICKED = /var\(--color-picker-([^)]*)\)/;

/** Colours the browser's own bars. An installed app has none. */
export function setMetaThemeColor(colour: unknown): void {
  if (isDeviceApp || !colour) return;
  const text = String(colour);
  const shown = globalThis.$KESTO_COLOR_PICKER_INDEX?.[PICKED.exec(text)?.[1] ?? ''] ?? text;
  const present = $('meta[name="theme-color"]');
  if (present.get().some((meta) => meta.getAttribute('content') === shown)) return;
  present.remove();
  $('<meta name="theme-color">').attr('content', shown).appendTo(document.head);
}
