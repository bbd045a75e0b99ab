/** Puts a text on the clipboard, and says whether it is there. */
export function putOnClipboard(text: string): boolean {
  const focused = document.activeElement;
  const field = document.createElement('textarea');
  field.value = text;
  field.readOnly = true; // or phones would open their keyboard
  field.style.cssText = 'position: absolute; top: -99999px; width: 0; height: 0; opacity: 0; font-size: 16px';
  document.body.append(field);
  field.focus({ preventScroll: true });
  field.select();
  let isCopied = false;
  vrel.try(() => {
    isCopied = document.execCommand('copy');
  });
  field.remove();
  if (focused instanceof HTMLElement) focused.focus({ preventScroll: true });
  return isCopied;
}
