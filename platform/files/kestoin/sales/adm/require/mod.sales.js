// The view of one order group that the tables of sales open from their rows.
(() => {
  /** @typedef {import('../../../../../../src/types/orders').OrderRow} OrderRow */

  /** @type {(groupId: number | string, orderNumber: string, done: () => void) => void} */
  function embed(groupId, orderNumber, done) {
    loader.start();
    vrel.request('Station/Orders/Get', { stornos: 1, sales_id: groupId }, 'POST', ({ result }) => {
      loader.stop();
      const finish = vrel.ele.btn('button-green', label('finish'), () => {
        vrel.modal.close(dialog, true);
        done();
      });
      const lines = Object.values(result.orders).map(line);
      const dialog = vrel.modal.new(
        $('<i>')
          .text(`${label('order')} ${orderNumber}`)
          .html(),
        lines,
        true,
        [finish],
      );
    });
  }

  const CANCELLED = ['storno', 'wrong', 'deleted'];

  function line(/** @type {OrderRow} */ row) {
    const price = `${format.price(row.save_menu_price)} ${globalThis.qk_currency}`;
    const element = $('<div>').css({ display: 'flex', gap: 'var(--space-4)', padding: 'var(--space-3) 0' });
    if (CANCELLED.includes(String(row.order_status))) element.css('text-decoration', 'line-through');
    return element.append(
      $('<div>').css('flex', 1).text(row.order_readable_name),
      $('<div>').text(label(`order_status_${row.order_status}`)),
      $('<div>').text(price),
    );
  }

  /** @type {any} */
  const library = vrel;
  library.modules = library.modules || {};
  library.modules.sales = { ...library.modules.sales, action: { embed } };
})();
