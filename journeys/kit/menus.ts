/**
 * Gives two buttons that each turn the page itself into one with a side menu, one for guests and
 * one for the station. Nothing is changed before a click, and nothing here changes it back.
 */
const { btn } = vrel.ele;

/** The guest's menu needs the page that a start builds, the station's a description of its entries. */
export const menus = (): JQuery[] => {
  // The menu is moved and `main` renamed before `sidebar.set` runs, and opening comes last. After
  // a first click `#main` no longer matches, so the renaming happens once.
  const openGuests = () => {
    const qk_app_icon = '/app/media/image/harbour.png';
    Object.assign(whitelabel, { connect: { qk_app_icon, qk_app_name: 'Harbour Kitchen' } });
    $('#menu').insertBefore('.menu-trigger');
    $('#main').attr('id', 'slider');
    sidebar.set();
    sidebar.open();
  };

  const station = {
    title: 'Kitchen',
    icon: 'ion-home',
    entries: [
      { id: 'dashboard', title: 'Orders', icon: 'ion-ios-paper', badge: 4 },
      { id: 'finished', title: 'Finished', icon: 'ion-ios-checkmark' },
      {
        type: 'menu',
        id: 'house',
        title: 'House',
        icon: 'ion-gear-a',
        entries: [
          { id: 'tables', title: 'Tables', icon: 'ion-grid' },
          { id: 'staff', title: 'Staff and their permissions', icon: 'ion-person-stalker' },
        ],
      },
      { title: 'changeLang', icon: 'ion-earth' },
      { title: 'logout', icon: 'ion-log-out' },
    ],
  };
  const openStation = () => {
    document.body.dataset.platform = 'station';
    // The sidebar is set up before it is opened, and `dashboard` is the id of an entry in
    // `station`.
    vrel.sidebar.init({ station }, $(document.body));
    vrel.sidebar.desktopOpen();
    vrel.sidebar.click('dashboard');
  };
  return [btn('button-blue', "Guest's menu", openGuests), btn('button-blue', "Station's menu", openStation)];
};
