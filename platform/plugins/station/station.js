// The orders at a station. Guests load this file too, so all that fetches and draws comes when a station first asks.
{
  const { modules, views } = vrel.platforms.station;
  const FILES = ['feed.js', 'card.js', 'board.js', 'alerts.js', 'finish.js', 'board.css'];
  const NEXT_TRY = 5000;
  /** Each of these scripts puts its part here. @type {Record<string, any>} */
  const parts = {};
  let isComplete = false;
  /** @type {Set<() => void>} */
  const works = new Set();

  /** Runs the work when all parts are there. Until then it also runs whenever some have not arrived. @param {() => void} work */
  const withParts = (work) => {
    if (isComplete) work();
    else if (works.add(work).size === 1) load();
  };

  const load = () => {
    const namespace = `${isDeviceApp ? `${protocol}//${fqdn}` : ''}/kestoin/station/`;
    vrel.import({ namespace, loader: false, once: true }, FILES, () => {
      isComplete = $(`script[src^="${namespace}"], link[href^="${namespace}"]`).length === FILES.length;
      if (!isComplete) setTimeout(load, NEXT_TRY);
      for (const work of works) vrel.try(work, console.error);
    });
  };

  /** @param {'open' | 'finished'} list @param {string} icon */
  const moduleOf = (list, icon) => {
    /** @type {JQuery | undefined} */
    let block;
    const showOrders = () => {
      if (isComplete) {
        if (block) parts.board.show(list, block);
        parts.feed.fetch(list);
      } else block?.html(`<p class="text-center p-20" role="alert">${label('station_orders_not_loaded')}</p>`);
    };
    const getOrders = () => withParts(showOrders);
    /** @param {JQuery} container */
    const init = (container) => {
      block = container;
      parts.board?.renew(list);
      getOrders();
    };
    return { icon, dashboardClass: 'button-new-blue', dashboard: true, opts: {}, init, getOrders };
  };

  const countOrders = () => void (isComplete && parts.feed.fetch('open'));

  modules.requests = {
    ...moduleOf('open', 'kesto-icon kesto-icon-plan'),
    parts,
    temp_data: { intervals: { getOrders: null }, no_checkin_qrcode: { last_changed_user_info: {} } },
    helpers: {
      /** @param {unknown} id */
      isMyOffer: (id) => vrel.station.helpers.getAssignedOffers().includes(String(id)),
    },
    /** The bar also asks while other modules are open: that is how their staff hear of an order. @param {Function} tell */
    dashboardGetter(tell) {
      parts.tellAmount = tell;
      withParts(countOrders);
    },
  };

  // The files are on their way while the frame is drawn. An installed app doesn't know their host yet.
  if (app.station_enabled && !isDeviceApp) withParts(() => {});

  // The bar takes its word from the side menu's item, which itself stays out of the menu.
  views.default.sidebar_menu.requests = { text: 'orders', condition: () => false };

  modules.finished = {
    ...moduleOf('finished', 'kesto-icon kesto-icon-ok'),
    /** @param {Function} tell */
    dashboardGetter: (tell) => tell(0, false),
  };
}

// What an opened order says of its dishes and its sum. It stands here, not with the guests' choices: in a group the stations
// of all members run with the group's plug-ins, though not every member offers these choices.
kesto_extend_template('station', 'requests', 'order_options', (line, { order, flags }) => {
  if (order.order_ingredients === 'large')
    flags.prepend(vrel.ele.badge('button-dark', [vrel.ele.icon(vrel.icons.plus), label('size_large')]));
  return line;
});

// Whoever collects the money at the table must ask for the sum that the guest has seen.
kesto_extend_template('station', 'requests-end', 'tips', (lines, { orders, no_prices, newRow }) => {
  const due = Object.values(orders).find((row) => !vrel.basket.badStatuses.includes(row.order_status ?? 'deleted'));
  return Number(due?.order_tip) && !no_prices ? lines.append(newRow(label('tip'), due.order_tip, true)) : lines;
});

// What was sold, as a table.
{
  /** Made for each drawing, in the language of that moment. @param {JQuery} container */
  const definition = (container) => ({
    container,
    id: 'sales',
    ORM: 'sales',
    RFT: true,
    autoload_localCache: true,
    shrink: true,
    buttons_size: 1,
    search: true,
    itemsPerPage: true,
    excel: true,
    print: true,
    checkable: true,
    customiqable: true,
    sortings: { 'created_date.DESC': label('newest_first'), 'created_date.ASC': label('oldest_first') },
    dateFilter: true,
    buttons: {
      order: {
        label: label('order'),
        /** @type {import('../../../src/deferred/tables/definition').RowButton['click']} */
        click: (_id, _row, _button, _redraw, { id_order_group }) => vrel.orders.showOrderGroup(id_order_group),
      },
    },
    filters: {
      status: {
        type: 'select',
        label: 'status',
        multiple: true,
        values: { new: 'new', running: 'order_status_running', finished: 'finished', storno: 'canceled' },
      },
      id_guest: { type: 'qable', label: 'guest', ORM: 'guests', output: ['name'] },
    },
  });

  /** @type {InstanceType<typeof vrel.qable.lazy> | undefined} */
  let list;
  let drawnFor = '';

  /** Also runs after each change of content, which must not take away what somebody is at. @param {JQuery} block */
  const init = (block) => {
    if (!list || !block[0].contains(list.frame[0]) || languages.activeLang !== drawnFor) {
      list = new vrel.qable.lazy(definition(block.empty()));
      drawnFor = languages.activeLang;
    } else getOrders();
  };

  /** Orders that come in or change are sales too. */
  const getOrders = () => {
    // Without a line a list that has no rows yet would say so each time.
    if (!list?.frame[0].isConnected || !navigator.onLine) return;
    const { frame, table, rows } = list;
    const isScrolled = () => table.container.scrollTop() || frame.parent().scrollTop();
    if (!list.renew) return list.refresh(); // an installed app may still have its last library
    list.renew(() => !isScrolled() && !table.getChecked().length && !rows().is('.is-unfolded'));
  };

  vrel.platforms.station.modules.sales = { dashboard: true, icon: 'kesto-icon kesto-icon-chart', init, getOrders };
}

// The staff's list of tasks. It consists of a form alone, and its records stay on the device.
{
  const { station } = vrel.platforms;
  const always = { new: true, edit: true };

  station.forms.tasks = {
    // Words are read when they are shown: the language may have changed since this file ran.
    default: {
      get title() {
        return label('task');
      },
      get create_title() {
        return label('new_task', null, true);
      },
      cols: {
        title: { ...always, type: 'text', label: 'title', required: true, formWidth: '100%' },
        status: {
          ...always,
          type: 'select',
          label: 'status',
          defaultValue: 'open',
          get values() {
            return { open: label('task_open'), done: label('done') };
          },
        },
        due: { ...always, type: 'date', label: 'task_due' },
        delete: { ...always, type: 'delete' },
      },
      query: [{ status: 'open' }],
      workflows: { done: [{ type: 'click_save', button_label: 'label:done', setValues: { status: 'done' } }] },
      view: 'table',
      get btns() {
        return [
          { label: label('edit'), icon: vrel.icons.edit, button_class: 'button-grey', click: 'edit' },
          { label: label('done'), icon: vrel.icons.check, button_class: 'button-green', click: 'done' },
        ];
      },
    },
  };

  /** The station adds new entries by itself, but draws no stored ones. @param {JQuery} own */
  const list = (own) => {
    // Opened from the top bar, a module has no block under its own key.
    const block = own.length ? own : station.containers[1];
    const draw = () => {
      const ids = Object.keys(station.example_data.tasks ?? {});
      const rows = ids.map((id) => station.helpers.modules.entry.new('tasks', 'default', id));
      // Only a new task slides in: the list is drawn again after each change of content.
      for (const row of rows) row.removeClass('animated slideInLeft');
      const table = vrel.ele.new('table', rows, 'module-table');
      block.children('.module-table, .module-table-empty').remove();
      block.append(table, vrel.ele.div('module-table-empty', label('tasks_none')));
      vrel.react.react(table);
    };
    vrel.react.on(block, draw);
    draw();
  };

  station.modules.tasks = { dashboard: true, icon: 'fa fa-tasks', listeners: [list] };

  station.simulate ??= {
    save(module, data, given) {
      // With a letter in front, records keep the order in which they were made.
      const id = given || `r${random.string(12)}`;
      station.example_data[module] ??= {};
      const records = station.example_data[module];
      records[id] = Object.assign(records[id] ?? {}, data);
      station.example_data.save(module);
      return id;
    },

    delete(module, id = '') {
      delete station.example_data[module]?.[id];
      station.example_data.save(module);
    },
  };
}
