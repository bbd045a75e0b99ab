/**
 * Where each entry of a list has the same button, those who only hear it need to know of what. A button that shows no
 * words brings its `word`.
 */
export function nameOfWhat(button: Element, what: string, word = button.textContent?.trim() ?? ''): void {
  if (!word.includes(what)) button.setAttribute('aria-label', [word, what].filter(Boolean).join(': '));
}
