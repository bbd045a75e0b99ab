/** Browsers know no read-only drop-down: it keeps the focus and its voice, and takes neither keys nor taps. */
export function lock(list: HTMLSelectElement, kind: string): void {
  list.classList.add(kind);
  list.setAttribute(kind, '1');
  list.setAttribute('aria-readonly', 'true');
  list.addEventListener('keydown', (event) => {
    if (!['Tab', 'Escape'].includes(event.key) && !event.ctrlKey && !event.metaKey) event.preventDefault();
  });
}
