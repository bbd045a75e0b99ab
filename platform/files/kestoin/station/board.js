// The cards of a list in their columns, and the order that is open in their place.
{
  const { parts } = vrel.platforms.station.modules.requests;
  /** In `rem`: the narrowest column in which a dish still reads from a metre away. */
  const COLUMN = 21;
  /** More cards than these at once would make the page stand still; the next ones follow at once. */
  const AT_ONCE = 40;
  const WAIT_CHECK = 10_000;

  /** @typedef {{ orders?: Map<string, StationOrder>, hasFailed: boolean }} Feed */
  /** @typedef {{ element: HTMLElement, mark?: string, markup?: string, size: number, column?: number }} Card */
  /** @typedef {{ id: string, place: JQuery, mark: string, rows: Record<string, StationRow> }} Opened */
  /**
   * @typedef {object} Board
   * @property {StationList} list
   * @property {JQuery} root
   * @property {HTMLElement} rail holds the columns
   * @property {JQuery} message stands there while no card does
   * @property {Map<string, Card>} cards
   * @property {ResizeObserver} observer
   * @property {number} columns as many as fit; to measure at each change would lay the page out twice
   * @property {Opened} [opened]
   * @property {number} [timer]
   */

  /** @type {Partial<Record<StationList, Board>>} */
  const boards = {};
  let waitTimer = 0;

  /** A block that holds the board already keeps it, with the order that is open. @param {StationList} list @param {JQuery} block */
  const show = (list, block) => {
    if (boards[list]?.root.parent().is(block)) return;
    const last = boards[list];
    last?.observer.disconnect();
    const [rail, message] = [$('<div class="station-rail">'), $('<div class="station-board-message">')];
    const root = $('<div class="station-board">').attr('data-list', list).append(message, rail);
    block.children('p[role="alert"]').remove();
    block.append(root);

    const observer = new ResizeObserver(() => resized(board));
    /** @type {Board} */
    const board = { list, root, rail: rail[0], message, cards: new Map(), observer, columns: columnsFor(root[0]) };
    boards[list] = board;
    observer.observe(root[0]);
    root[0].addEventListener('click', dropSecondTap, true);
    root.on('station-order-drawn', () => setTimeout(() => draw(list)));
    rail.on('click keydown', '.station-card', (event) => {
      if (event.type === 'keydown' && ![' ', 'Enter'].includes(String(event.key))) return;
      event.preventDefault();
      open(board, event.currentTarget.dataset.id);
    });
    draw(list);
    // The station has been drawn anew from one moment to the next, as for another language.
    if (last?.opened) open(board, last.opened.id);
  };

  /** @param {Board} board */
  const resized = (board) => {
    const [root] = board.root;
    // Staff have turned to another module. When they come back they look for the list.
    if (!root.isConnected) board.opened = undefined;
    if (!root.offsetWidth || columnsFor(root) === board.columns) return;
    board.columns = columnsFor(root);
    requestAnimationFrame(() => draw(board.list));
  };

  /** It would meet what the first one has brought up: "Finish" comes to stand where a card was. @param {MouseEvent} event */
  const dropSecondTap = (event) => {
    if (event.detail === 2) event.stopPropagation();
  };

  /** Names, stations or the language may have changed: each card is compared with what it would be now. @param {StationList} list */
  const renew = (list) => {
    for (const card of boards[list]?.cards.values() ?? []) card.mark = undefined;
  };

  /** Touches only the cards that have changed. @param {StationList} list */
  const draw = (list) => {
    const board = boards[list];
    if (!board?.rail.isConnected) return;
    clearTimeout(board.timer);
    /** @type {Feed} */
    const feed = parts.feed.feeds[list];
    const { orders } = feed;
    // A press may be on its way to a card that leaves. The last library, which an installed app may have, guards none.
    for (const column of $(board.rail).children().get()) vrel.helpers.guardPresses?.(column, board.root[0]);
    board.message.text(wordsFor(feed)).toggleClass('kesto-is-waiting', !orders && !feed.hasFailed);
    board.message.toggleClass('is-silent', !!orders && feed.hasFailed);
    if (!orders) return;
    if (board.opened) follow(board, board.opened, orders.get(board.opened.id));
    else if (!drawCards(board, orders)) board.timer = window.setTimeout(() => draw(list), 16);
  };

  /** "No orders" is said only when the server has said so. @param {Feed} feed */
  const wordsFor = ({ orders, hasFailed }) => {
    if (!hasFailed) return orders?.size === 0 ? label('no_orders') : '';
    if (!orders) return label('station_orders_not_loaded');
    return label('station_silent', null, false, { '%time%': time.output.chat_date(app.station_gotOrders, true) });
  };

  /** Whether all were reached. @param {Board} board @param {Map<string, StationOrder>} orders */
  const drawCards = ({ list, rail, cards, columns }, orders) => {
    for (const [id, { element }] of cards) {
      if (orders.has(id)) continue;
      element.remove();
      cards.delete(id);
    }
    let left = AT_ONCE;
    const shown = [];
    const today = time.output.date_today();
    for (const order of sorted(list, [...orders.values()])) {
      // A wished time has its date on every day but its own.
      const mark = today + order.mark;
      const isStale = cards.get(order.id)?.mark !== mark;
      if (isStale && left-- > 0) cards.set(order.id, filled(cards.get(order.id) ?? newCard(order.id), order, mark));
      const card = cards.get(order.id);
      if (card) shown.push(card);
    }
    deal(rail, columns, shown);
    tellWaits();
    return left >= 0;
  };

  /** Minutes pass without news. While nobody sees them, nothing runs. */
  const tellWaits = () => {
    clearTimeout(waitTimer);
    const waits = document.hidden ? [] : $('.station-card time').get();
    for (const element of waits) {
      const minutes = Math.floor(parts.feed.ageOf(element.dataset.since) / 60);
      const words = minutes > 99 ? `${Math.round(minutes / 60)} h` : `${minutes} min`;
      if (element.textContent === words) continue;
      element.textContent = words;
      // Under a new name a screen reader would read all of the focused card again.
      if (!element.closest(':focus')) element.setAttribute('aria-label', words);
    }
    if (waits.length) waitTimer = window.setTimeout(tellWaits, WAIT_CHECK);
  };
  document.addEventListener('visibilitychange', tellWaits);

  /** Open ones by age, behind them those that only other stations still work on; finished ones the newest first. @param {StationList} list @param {StationOrder[]} orders */
  const sorted = (list, orders) =>
    list === 'finished'
      ? orders.reverse()
      : [...orders.filter((one) => one.hasWork), ...orders.filter((one) => !one.hasWork)];

  /** @param {string} id @returns {Card} */
  const newCard = (id) => ({
    element: $('<div class="station-card" role="button" tabindex="0">').attr('data-id', id)[0],
    size: 0,
  });

  /** @param {Card} card @param {StationOrder} order @param {string} mark */
  const filled = (card, order, mark) => {
    const { element } = card;
    const markup = parts.card.markup(order);
    if (markup !== card.markup) element.innerHTML = markup;
    element.classList.toggle('is-flat', !order.hasWork);
    // In lines of text, near enough: measuring would lay out every card.
    const size = 4 + element.querySelectorAll('.station-card-dish, .station-card-note').length;
    element.style.setProperty('--lines', String(size));
    return Object.assign(card, { markup, size, mark });
  };

  /**
   * A new card goes to the shortest column and stays in it, so that staff find it where they reach for it. Only the last
   * one of a column moves on, when it would stand higher by more than itself.
   * @param {HTMLElement} rail @param {number} count @param {Card[]} cards
   */
  const deal = (rail, count, cards) => {
    if (count !== rail.children.length) {
      rail.innerHTML = '<div></div>'.repeat(count);
      for (const card of cards) card.column = undefined;
    }
    const heights = Array(count).fill(0);
    for (const { column, size } of cards) if (column !== undefined) heights[column] += size;
    const toShortest = (/** @type {Card} */ card) => {
      card.element.remove();
      card.column = heights.indexOf(Math.min(...heights));
      heights[card.column] += card.size;
    };
    for (const card of cards) if (card.column === undefined) toShortest(card);
    for (;;) {
      const longest = heights.indexOf(Math.max(...heights));
      const last = [...cards].reverse().find(({ column }) => column === longest);
      if (!last || heights[longest] - 2 * last.size <= Math.min(...heights)) break;
      heights[longest] -= last.size;
      toShortest(last);
    }
    /** @type {HTMLElement[][]} */
    const columns = heights.map(() => []);
    for (const { column = 0, element } of cards) columns[column].push(element);
    for (const [place, elements] of columns.entries()) arrange(rail.children[place], elements);
  };

  /** @param {HTMLElement} root */
  const columnsFor = (root) => {
    const rem = Number.parseFloat(getComputedStyle(document.documentElement).fontSize) || 16;
    return Math.max(1, Math.floor(root.offsetWidth / (COLUMN * rem)));
  };

  /** Moves as few as it can: a card that goes further down is taken out, and the others stay. @param {Element} column @param {HTMLElement[]} elements */
  const arrange = (column, elements) => {
    let next = column.firstElementChild;
    for (const element of elements) {
      if (next?.nextElementSibling === element) {
        next.remove();
        next = element;
      }
      if (next === element) next = element.nextElementSibling;
      else column.insertBefore(element, next);
    }
  };

  /** @param {Board} board @param {string} id */
  const open = (board, id) => {
    const order = parts.feed.feeds[board.list].orders?.get(id);
    if (!order || board.opened) return;
    // Whatever scrolls the list loses its place while the order stands there.
    const scrolled = board.root.parents().get();
    const tops = scrolled.map(({ scrollTop }) => scrollTop);
    const place = $('<div class="station-board-order">').appendTo(board.root.addClass('has-order'));
    place.one('mousedown', ({ detail }) => detail !== 2); // the second half of a double click would mark a word
    const rows = rowsOf(order.lines);
    board.opened = { id, place, mark: order.mark, rows };
    const back = () => {
      place.remove();
      board.opened = undefined;
      draw(board.list); // while the cards are hidden: nobody has seen where they stood
      board.root.removeClass('has-order');
      board.cards.get(id)?.element.focus({ preventScroll: true });
      for (const [index, element] of scrolled.entries()) element.scrollTop = tops[index];
    };
    vrel.station.actions.displayOrder(rows, place, true, true, back);
    place.find('.back-button').trigger('focus');
  };

  /** @param {StationRow[]} lines */
  const rowsOf = (lines) => Object.fromEntries(lines.map((row) => [row.id_order, row]));

  /**
   * What somebody else does to the open order shows there too. Once it is finished or taken up again, its list no longer
   * tells of it.
   * @param {Board} board @param {Opened} opened @param {StationOrder} [order]
   */
  const follow = (board, opened, order) => {
    if (order) compare(opened, order.lines);
    else
      parts.feed.fetchLines(opened.id, (/** @type {StationRow[]} */ lines) => {
        if (board.opened === opened) compare(opened, lines);
      });
  };

  /** @param {Opened} opened @param {StationRow[]} lines */
  const compare = (opened, lines) => {
    const markOf = (/** @type {StationRow[]} */ rows) => rows.map(parts.feed.rows.markOf).join('');
    const mark = markOf(lines);
    const drawn = opened.place.find('.kesto-station-order-article-container').data('drawn');
    // Rows that are still on their way may be older than the list: they are compared when they have come.
    if (!drawn || opened.mark === mark) return;
    opened.mark = mark;
    // The lines are fetched anew, but what stands beside them, such as the payment, is read from these rows.
    const { paymentOf } = parts.feed.rows;
    const isPaymentNew = paymentOf(Object.values(opened.rows)[0]) !== paymentOf(lines[0]);
    Object.assign(opened.rows, rowsOf(lines));
    if (markOf(drawn.lines) !== mark || isPaymentNew) drawn.rerender();
  };

  parts.board = { show, renew, draw };
}
