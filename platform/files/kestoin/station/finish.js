// The button that ends this station's work on an order.
{
  const { parts } = vrel.platforms.station.modules.requests;

  /** @param {StationRow} row */
  const isOpen = (row) => parts.feed.rows.isOpen(row);

  /** @param {StationRow} row */
  const idOf = (row) => String(row.id_order);

  // Buttons are given only the rows of their own station. This hook runs right before them, and sees all.
  kesto_extend_template('station', 'requests-end', 'station', (container, { orders, rerender }) => {
    parts.finish.lines = Object.values(orders).filter(parts.feed.rows.isLine);
    return container.data('drawn', { lines: parts.finish.lines, rerender }).trigger('station-order-drawn');
  });

  /** @type {import('../../../../src/types/registries').OrderButton} */
  const finish = {
    condition: (assigned) => Object.values(assigned).some(isOpen),

    button(assigned, order, redraw) {
      const { isLine, isSettled } = parts.feed.rows;
      const { lines } = parts.finish;
      const drawn = Object.values(assigned).filter(isOpen).map(idOf);
      const done = () => {
        loader.stop();
        redraw();
      };
      /** What a colleague has cancelled meanwhile stays so. @param {StationRow[]} newest */
      const finishIn = (newest) => {
        const ids = newest.filter((row) => isOpen(row) && drawn.includes(idOf(row))).map(idOf);
        // Completing an order finishes all its rows, also those that somebody else is still working on.
        const isLast = newest.every((row) => ids.includes(idOf(row)) || isSettled(row));
        const group = order.id_order_group;
        const completed = isLast ? group : '';
        if (!ids.length) done();
        else vrel.station.actions.setStatus(ids, 'finished', group, '', true, completed, done, { seen: newest });
      };
      let wasPressed = false;
      const press = () => {
        // A second press would tell the guest twice. After a failure the loader is gone, and it counts again.
        if (wasPressed && loader.isShown()) return;
        wasPressed = true;
        loader.start();
        vrel.station.actions.withNewestRows(order, (rows) => finishIn(rows.length ? rows.filter(isLine) : lines));
      };
      return vrel.ele.btn(
        'button-green station-finish',
        `${vrel.ele.icon(vrel.icons.check)} ${label('finish', null, true)}`,
        press,
      );
    },
  };

  window.$KESTO_REGISTER_STATION_ORDER_NEXT_BUTTON ??= {};
  window.$KESTO_REGISTER_STATION_ORDER_NEXT_BUTTON.finish ??= finish;
  parts.finish = { lines: [] };
}
