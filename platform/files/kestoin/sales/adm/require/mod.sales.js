// The view of one order group that the tables of sales open from their rows.
(() => {
  /** @typedef {import('../../../../../../src/types/orders').OrderRow} OrderRow */

  /** @type {(groupId: number | string, orderNumber: string, done: () => void) => void} */
  function embed(groupId, orderNumber, done) {
    if (loader.isShown()) return; // the second half of a double click
    const fields = { stornos: 1, sales_id: groupId };
    const answered = (/** @type {any} */ { result }) => show(groupId, orderNumber, Object.values(result.orders), done);
    vrel.ask({ target: 'Station/Orders/Get', fields, withLoader: true, answered });
  }

  /** @type {(groupId: number | string, orderNumber: string, rows: OrderRow[], done: () => void) => void} */
  function show(groupId, orderNumber, rows, done) {
    const { actions } = vrel.station;
    const settle = (/** @type {string} */ status) => () => {
      if (loader.isShown()) return;
      loader.start();
      actions.completeOrderGroup(groupId, status, true, false, () => {
        loader.stop();
        if (rows.length) actions.inform(groupId, status);
        vrel.modal.close(dialog, true);
        done();
      });
    };
    const buttons = [
      vrel.ele.btn('button-red', label('station_cancel_order'), settle('storno')),
      vrel.ele.btn('button-green', label('finish'), settle('finished')),
    ];
    const title = $('<i>').text(`${label('order')} ${orderNumber}`);
    const lines = rows.filter((row) => !Number(row.order_articles_groups_parent_id)).map(line);
    const content = lines.length ? lines : vrel.ele.new('p', label('station_lines_gone'));
    const dialog = vrel.modal.new(title.html(), content, true, buttons, null, { no_cancel_button: true });
  }

  function line(/** @type {OrderRow} */ row) {
    const price = `${format.price(row.save_menu_price)} ${globalThis.qk_currency}`;
    const element = $('<div>').css({ display: 'flex', gap: 'var(--space-4)', padding: 'var(--space-3) 0' });
    if (vrel.basket.badStatuses.includes(String(row.order_status))) element.css('text-decoration', 'line-through');
    return element.append(
      $('<div>').css('flex', 1).text(row.order_readable_name),
      $('<div>').text(label(`order_status_${row.order_status}`)),
      $('<div>').text(price),
    );
  }

  vrel.modules.sales = { ...vrel.modules.sales, action: { embed } };
})();
