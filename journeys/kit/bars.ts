/**
 * Registers four entries for the app's bars and returns two empty containers, which a timeout
 * fills once the caller has had the chance to put them in the page. Settings and entries come
 * first, because the bars are drawn from them later.
 */
const { div } = vrel.ele;
const { play, header } = vrel;

/**
 * Each entry's callback marks the entry itself as active, by name. The options are spread last, so
 * "likes" replaces the default bottom_bar with top_bar.
 */
function addEntry(name: string, icon: string, title: string, options: object): void {
  kesto_extend_bottom_top_profile(name, icon, title, false, false, '', () => play.methods.bars._all.setActive(name), {
    defaultType: 'bottom_bar',
    ...options,
  });
}

/** Both bars as they stand around a page, and a header of blocks. */
export function bars(): JQuery[] {
  Object.assign(global_settings, { bottom_bar_show_text: 1, mod_social_checkin: 1 });
  addEntry('start', 'ion-home', 'Home', {});
  addEntry('tray', 'ion-bag', 'Tray', { counter: true, counterFunction: () => 2 });
  addEntry('account', 'ion-person', 'Profile', {});
  addEntry('likes', 'ion-heart', 'Likes', { defaultType: 'top_bar' });

  const screen = div('kit-screen');
  const blocks = div('w-100');
  // The bars come alive in the page.
  setTimeout(() => {
    play.header(screen);
    play.bar(screen);
    play.methods.bars._all.setActive('start');
    header.init(null, blocks, {
      nav: [
        { type: 'text', size: 3, text: 'Harbour Kitchen' },
        { type: 'icon-text', size: 1, icon: 'ion-ios-paper', label: 'Orders', badge: '4', active: true },
        { type: 'icon-text', size: 1, icon: 'ion-checkmark-circled', label: 'Finished' },
        { type: 'icon', icon: 'ion-refresh' },
      ],
    });
  });
  return [screen, blocks];
}
