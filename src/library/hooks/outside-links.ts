const SEEN = 'external-applied';

/** Lets the links of drawn content open outside the app. Each is looked at once; in an editor the mark would be saved. */
export function kesto_unbind_links(): void {
  for (const link of $(`a:not(.${SEEN}, [contenteditable] a)`).addClass(SEEN)) {
    const address = link.getAttribute('href');
    if (!address?.includes('http') || link.classList.contains('btn-large')) continue;
    $(link)
      .off()
      .on('click', (event) => {
        event.preventDefault();
        external(address);
      });
  }
}
