/** The device's back button: dialogs keep the page, then the app's own way back counts, then the app ends. */
export function listenToBackButton(): void {
  document.addEventListener('backbutton', (event) => {
    if ($('.vrelModal').length) return;
    const back = $('.kesto-element-bars [data-designer="bar_back"]').not('.displayNone');
    if (back.length) {
      back.trigger('click');
      return;
    }
    event.preventDefault();
    (navigator as { app?: { exitApp(): void } }).app?.exitApp();
  });
}
