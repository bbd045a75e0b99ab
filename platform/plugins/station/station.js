// The orders at a station. Guests load this file too, so all that fetches and draws comes when a station first asks.
{
  const { modules, views } = vrel.platforms.station;
  const FILES = ['feed.js', 'card.js', 'board.js', 'alerts.js', 'finish.js', 'board.css'];
  /** Each of these scripts puts its part here. @type {Record<string, any>} */
  const parts = {};

  /** What doesn't arrive is asked for again at the next call. @param {() => void} work @param {() => void} [failed] */
  const withParts = (work, failed) =>
    vrel.import(
      { namespace: `${isDeviceApp ? `${protocol}//${fqdn}` : ''}/kestoin/station/`, loader: false, once: true },
      FILES,
      () => (Object.keys(parts).length < FILES.length - 1 ? failed?.() : work()),
    );

  /** @param {'open' | 'finished'} list @param {string} icon */
  const moduleOf = (list, icon) => {
    /** @type {JQuery | undefined} */
    let block;
    const getOrders = () =>
      withParts(
        () => {
          if (block) parts.board.show(list, block);
          parts.feed.fetch(list);
        },
        () => block?.html(`<p class="text-center p-20" role="alert">${label('station_orders_not_loaded')}</p>`),
      );
    /** @param {JQuery} container */
    const init = (container) => {
      block = container;
      parts.board?.renew(list);
      getOrders();
    };
    return { icon, dashboardClass: 'button-new-blue', dashboard: true, opts: {}, init, getOrders };
  };

  modules.requests = {
    ...moduleOf('open', 'kesto-icon kesto-icon-plan'),
    parts,
    temp_data: { intervals: { getOrders: null }, no_checkin_qrcode: { last_changed_user_info: {} } },
    helpers: {
      /** @param {unknown} id */
      isMyOffer: (id) => vrel.station.helpers.getAssignedOffers().includes(String(id)),
    },
    /** The bar also asks while other modules are open: that is how their staff hear of an order. @param {Function} tell */
    dashboardGetter: (tell) =>
      withParts(
        () => parts.feed.fetch('open', () => tell(parts.feed.waiting(), false)),
        () => tell(0, false),
      ),
  };

  // The bar takes its word from the side menu's item, which itself stays out of the menu.
  views.default.sidebar_menu.requests = { text: 'orders', condition: () => false };

  modules.finished = {
    ...moduleOf('finished', 'kesto-icon kesto-icon-ok'),
    /** @param {Function} tell */
    dashboardGetter: (tell) => tell(0, false),
  };
}
