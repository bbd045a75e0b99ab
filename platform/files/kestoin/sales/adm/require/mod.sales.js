// The view of one order group that the tables of sales open from their rows.
(() => {
  /** @typedef {import('../../../../../../src/types/orders').OrderRow & { order_ingredients?: string, order_tip?: number }} OrderRow */

  /** @type {(groupId: number | string, orderNumber: string, done: () => void) => void} */
  function embed(groupId, orderNumber, done) {
    if (loader.isShown()) return; // the second half of a double click
    const fields = { stornos: 1, sales_id: groupId };
    const asker = front();
    // On a slow line staff leave the dialog, and turn to the next order.
    const answered = (/** @type {any} */ { result }) =>
      front() === asker && show(groupId, orderNumber, Object.values(result.orders), done);
    vrel.ask({ target: 'Station/Orders/Get', fields, withLoader: true, answered });
  }

  /** Guests may send records in the place of texts. An installed app may still have its last library. */
  const { asText = String } = vrel.helpers;

  /** The dialog that staff are in. */
  const front = () => $('.vrelModal').not('[data-success]').get(-1);

  /** @type {(groupId: number | string, orderNumber: string, rows: OrderRow[], done: () => void) => void} */
  function show(groupId, orderNumber, rows, done) {
    const { actions } = vrel.station;
    const settle = (/** @type {string} */ status) => () => {
      if (loader.isShown()) return;
      loader.start();
      actions.withNewestRows({ id_order_group: groupId }, (newest) => {
        if (!newest.length || statusesOf(newest) === statusesOf(rows)) complete(status);
        else showAnew(newest);
      });
    };
    const complete = (/** @type {string} */ status) =>
      actions.completeOrderGroup(groupId, status, true, false, () => {
        loader.stop();
        if (rows.length) actions.inform(groupId, status);
        vrel.modal.close(dialog, true);
        done();
      });
    /** Nobody cancels unknowingly what a colleague has served meanwhile. @param {OrderRow[]} newest */
    const showAnew = (newest) => {
      loader.stop();
      vrel.modal.close(dialog, true);
      done();
      show(groupId, orderNumber, newest, done);
      const close = vrel.ele.btn('info', label('close'));
      vrel.popup.classic(label('station_status_lost'), label('409_error_text'), false, [close]);
    };
    const buttons = [
      vrel.ele.btn('button-red', label('station_cancel_order'), settle('storno')),
      vrel.ele.btn('button-green', label('finish'), settle('finished')),
    ];
    const title = $('<i>').text(`${label('order')} ${orderNumber}`);
    const lines = rows.filter((row) => !Number(row.order_articles_groups_parent_id));
    const content = lines.length
      ? [vrel.ele.new('h3', titleOf(lines[0])), ...lines.map(line), ...sums(lines)]
      : vrel.ele.new('p', label('station_lines_gone'));
    const dialog = vrel.modal.new(title.html(), content, true, buttons, null, { no_cancel_button: true });
  }

  /** @param {OrderRow[]} rows */
  const statusesOf = (rows) => rows.map((row) => `${row.id_order} ${row.order_status}`).join();

  /** Where it went, and to whom, as the cards of the orders say it. @param {OrderRow} row @returns {string} */
  const titleOf = (row) => vrel.platforms.station.modules.requests?.parts.card?.titleOf(row) ?? '';

  /** @param {OrderRow} row */
  const isDropped = (row) => vrel.basket.badStatuses.includes(String(row.order_status));

  function line(/** @type {OrderRow} */ row) {
    const comments = Object.values(vrel.helpers.json.parse(row.order_comment)).map((comment) =>
      asText(comment?.[1] ?? ''),
    );
    const notes = [row.order_ingredients === 'large' && label('size_large'), ...comments].filter(Boolean).join(' · ');
    const name = $('<div>').text(row.order_readable_name);
    if (notes) name.append($('<small>').css('display', 'block').text(notes));
    const element = entry(name, label(`order_status_${row.order_status}`), Number(row.save_menu_price));
    return isDropped(row) ? element.css('text-decoration', 'line-through') : element;
  }

  /** The tip, and what the guest pays in all. @param {OrderRow[]} rows */
  function sums(rows) {
    const due = rows.filter((row) => !isDropped(row));
    const tip = Number(due[0]?.order_tip) || 0;
    const total = due.reduce((sum, row) => sum + Number(row.save_menu_price), tip);
    return [tip > 0 && entry($('<div>').text(label('tip')), '', tip), entry($('<b>').text(label('total')), '', total)];
  }

  /** @param {JQuery} name @param {string} status @param {number} amount */
  const entry = (name, status, amount) =>
    $('<div>')
      .css({ display: 'flex', gap: 'var(--space-4)', padding: 'var(--space-3) 0' })
      .append(
        name.css('flex', 1),
        $('<div>').text(status),
        $('<div>').text(`${format.price(amount)} ${globalThis.qk_currency}`),
      );

  vrel.modules.sales = { ...vrel.modules.sales, action: { embed } };
})();
