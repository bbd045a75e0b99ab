// The lists of orders as the server last gave them. Counter, cards and tone all live on the same answers.

/** @typedef {import('../../../../src/types/orders').OrderRow & { order_time?: number, order_tip?: number, order_payment_open?: 1, order_paid?: number }} StationRow */
/** @typedef {'open' | 'finished'} StationList */
/**
 * @typedef {object} StationOrder
 * @property {string} id
 * @property {StationRow[]} lines
 * @property {string} mark changes whenever staff would see a difference
 * @property {boolean} isWaiting this station has a line that nobody has taken up
 * @property {boolean} hasWork this station has a line that is not settled
 * @property {boolean} isForeign no line is this station's
 */
{
  const { parts } = vrel.platforms.station.modules.requests;
  /** While an answer is awaited, the signals of a rush gather this long for one more request. */
  const GATHERING = 300;
  const NEXT_TRY = 5000;
  const SHORT_GAP = 2000;
  /** In seconds: the bar asks each minute, and at each signal, which has reached the open module too. */
  const QUIET = 50;

  const newFeed = () => ({
    /** Missing until the first answer. @type {Map<string, StationOrder> | undefined} */
    orders: undefined,
    /** By this the server knows what we have, and sends only what has changed. */
    version: 0,
    hasFailed: false,
    isAskedFor: false,
    underWay: 0,
    sent: 0,
    newest: 0,
    retry: 0,
  });
  const feeds = { open: newFeed(), finished: newFeed() };
  /** By how much the platform's clock is ahead. That of a tablet may be wrong. */
  let ahead = 0;

  /** Whoever asks at the same moment shares a request. @param {StationList} list */
  const fetch = (list) => {
    const feed = feeds[list];
    if (!feed.isAskedFor) setTimeout(() => send(list), feed.underWay ? GATHERING : 0);
    feed.isAskedFor = true;
  };

  /** @param {StationList} list */
  const send = (list) => {
    const feed = feeds[list];
    const number = ++feed.sent;
    // The answer tells what has changed in these. Those of an answer that comes meanwhile may lack what it leaves out.
    const known = feed.orders;
    feed.isAskedFor = false;
    feed.underWay++;
    clearTimeout(feed.retry);

    /** @param {any} reply or the failed request */
    const ended = (reply) => {
      feed.underWay--;
      // An answer that was overtaken would bring back what is done.
      if (number > feed.newest) take(list, number, reply, known);
    };
    const fields = { stornos: 1, finished: list === 'finished' ? 1 : undefined, since: feed.version };
    vrel.request('Station/Orders/Get', fields, 'POST', ended, ended, false, true);
  };
  // Else nobody would ask for up to a minute, and staff would take a list without news for a quiet evening. A line that is
  // back at once costs nobody a notice, which moves the cards.
  addEventListener('offline', () =>
    setTimeout(() => {
      fetch('open');
      if (feeds.finished.sent) fetch('finished');
    }, SHORT_GAP),
  );

  /** @param {StationList} list @param {number} number @param {any} reply @param {Map<string, StationOrder>} [known] */
  const take = (list, number, reply, known) => {
    const feed = feeds[list];
    const { orders: rows, groups, version = 0, now } = reply?.result ?? {};
    feed.hasFailed = !rows;
    if (now) ahead = now - time.timestamp.UTC();
    if (rows) {
      const sent = ordersOf(Object.values(rows));
      // A server that lists no groups has sent them all.
      /** @type {string[]} */
      const ids = groups ? Object.values(groups).map(String) : [...sent.keys()];
      feed.orders = judged(ids.flatMap((id) => sent.get(id) ?? known?.get(id) ?? []));
      feed.newest = number;
      feed.version = version;
      const last = app.station_gotOrders;
      app.station_gotOrders = time.timestamp.UTC();
      // This is all that the station's check waits for, but another module that is open has news of its own.
      if (app.station_gotOrders - last > QUIET && !$('.station-board').length) vrel.station.rerender();
      vrel.try(() => parts.alerts.announce(list, feed.orders), console.error);
      if (list === 'open') parts.tellAmount?.([...feed.orders.values()].filter((order) => order.isWaiting).length);
    } else {
      // The signal for the order that this request has missed won't come again.
      clearTimeout(feed.retry);
      feed.retry = window.setTimeout(() => fetch(list), NEXT_TRY);
    }
    // A session that has ended brings no more orders. The poll finds that out, and asks for a login.
    if (reply?.status === 401) vrel.app.polling.poll();
    else if (list === 'open') parts.alerts.showConnection(!feed.hasFailed);
    parts.board.draw(list);
  };

  /** Those of one order, wherever it is listed. @param {string} id @param {(lines: StationRow[]) => void} done */
  const fetchLines = (id, done) => {
    const answered = (/** @type {any} */ reply) => {
      /** @type {StationRow[]} */
      const rows = Object.values(reply?.result?.orders ?? {});
      if (rows.some(isLine)) done(rows.filter(isLine));
    };
    // The next signal asks again.
    const failed = () => {};
    vrel.request('Station/Orders/Get', { stornos: 1, sales_id: id }, 'POST', answered, failed, false, true);
  };

  /** In seconds. @param {number} moment on the platform's clock */
  const ageOf = (moment) => Math.max(0, time.timestamp.UTC() + ahead - moment);

  /** @param {StationRow[]} rows */
  const ordersOf = (rows) => {
    /** @type {Map<string, StationOrder>} */
    const orders = new Map();
    for (const row of rows.filter(isLine)) {
      const id = String(row.id_order_group);
      const order = orders.get(id) ?? { id, lines: [], mark: '', isWaiting: false, hasWork: false, isForeign: false };
      orders.set(id, order);
      order.lines.push(row);
      order.mark += markOf(row);
    }
    return orders;
  };

  /** Also those that haven't changed: a dish may have gone to another station. @param {StationOrder[]} orders */
  const judged = (orders) => {
    const isMine = assignments();
    for (const order of orders) {
      const lines = order.lines.filter(isMine);
      order.isForeign = !lines.length;
      order.isWaiting = lines.some(isWaiting);
      order.hasWork = !lines.every(isSettled);
    }
    return new Map(orders.map((order) => [order.id, order]));
  };

  /** A thousand orders name the same few dishes: each is looked up once. */
  const assignments = () => {
    const known = new Map();
    return (/** @type {StationRow} */ row) => {
      const key = `${row.order_value} ${row.id_menu_cart}`;
      if (!known.has(key)) known.set(key, vrel.station.helpers.isOrderAssignedToMe(row));
      return known.get(key);
    };
  };

  /** @param {StationRow} row */
  const markOf = (row) =>
    `${row.id_order} ${row.order_status} ${row.order_value2} ${paymentOf(row)} ${row.order_comment}\n`;
  /** @param {StationRow} row */
  const paymentOf = (row) => `${row.order_payment_open} ${row.order_paid}`;
  /** @param {StationRow} row */
  const isLine = (row) => !Number(row.order_articles_groups_parent_id);
  /** An installed app may still have its last library, which knows no stages. @type {Record<string, string>} */
  const LAST_STAGES = { sent: 'waiting', new: 'waiting', running: 'running', finished: 'done' };
  /** @param {StationRow} row */
  const stageOf = ({ order_status: status }) => vrel.orders.getStatus?.(status).stage ?? LAST_STAGES[`${status}`];
  /** @param {StationRow} row */
  const isWaiting = (row) => stageOf(row) === 'waiting';
  /** @param {StationRow} row */
  const isCancelled = (row) => vrel.basket.badStatuses.includes(`${row.order_status}`);
  /** @param {StationRow} row */
  const isSettled = (row) => stageOf(row) === 'done' || isCancelled(row);
  /** @param {StationRow} row */
  const isRefused = ({ order_status: status }) => !status || status === 'denied';
  /** Staff can finish it, also once it is granted. @param {StationRow} row */
  const isOpen = (row) => isLine(row) && !isSettled(row) && !isRefused(row);

  parts.feed = {
    feeds,
    fetch,
    fetchLines,
    ageOf,
    rows: { markOf, paymentOf, isLine, isWaiting, isCancelled, isSettled, isOpen },
  };
}
