// The entries that every guest expects in the bottom bar. The owner of the app may move or hide them.
kesto_extend_bottom_top_profile(
  'bottom_bar_home',
  'ion-home',
  { en: 'Home', de: 'Start', es: 'Inicio', fr: 'Accueil', it: 'Home' },
  false,
  false,
  '',
  () => vrel.plugins.swiper.home(),
  { defaultType: 'bottom_bar' },
);
kesto_register_on_first_content_shown('bars', () => vrel.play.methods.bars._all.setActive('bottom_bar_home'));

// The guest's orders: a card for each, which follows what the staff answers.
(() => {
  const NAME = 'bottom_bar_orders';
  /** Where the device keeps what it knows of the guest's lines: whether they wait, until when, and what they have read. */
  const LINES = 'bars.lines';
  const [AWAITED, TOLD, READY] = [1, 2, 3];
  /** A guest looks at the phone now and then. */
  const TIME_TO_READ = 8000;
  /** So long it is news that an order is finished, counted from the time for which it was wished. */
  const DAY = 24 * 60 * 60_000;
  /** People may send records in the place of texts. An installed app may still have its last library. */
  const { asText = String } = vrel.helpers;

  /** @typedef {import('../../../src/types/orders').OrderRow & { order_ingredients?: string, order_tip?: number, order_payment_open?: 1, order_paid?: number, order_told?: string[] }} Row */
  /** @typedef {{ id: number, number: string, status: string, lines: Row[] }} Order */

  kesto_extend_bottom_top_profile(
    NAME,
    'ion-ios-paper',
    { en: 'Orders', de: 'Bestellungen', es: 'Pedidos', fr: 'Commandes', it: 'Ordini' },
    false,
    false,
    '',
    showOrders,
    {
      defaultType: 'bottom_bar',
      counter: true,
      counterFunction: () => counters().pending_counter,
      counterCondition: () => counters().pending_counter > 0,
    },
  );
  kesto_extend_play('bars', NAME, 'methods', 'setCounters', setCounters);

  /** The app calls it whenever `orders` has changed. */
  function setCounters() {
    const counted = Object.assign(vrel.play.properties.bars.bars, counters());
    const { bars, headers } = vrel.vue.instances;
    for (const { v: bar } of Object.values({ ...bars, ...headers })) {
      Object.assign(bar, counted);
      bar.$forceUpdate();
    }
    drawAnew($('.guest-orders'));
    // At the same moment, a hidden tab would undo what the one that they look at notes as told.
    if (document.hidden) setTimeout(tellOutcome, 1000);
    else tellOutcome();
    sayChanges();
  }

  /** Who is about to pay by keyboard goes on where they were. @param {JQuery} list */
  function drawAnew(list) {
    if (!list.length) return; // a regular has hundreds of orders
    const group = list.find(':focus').closest('.guest-order').attr('data-group');
    list.empty().append(cards());
    const button = group && list.find(`[data-group="${group}"] > .kesto-btn`)[0];
    if (group) (button || list.closest('.vrelModal')[0])?.focus({ preventScroll: true });
  }

  /** The statuses that the guest has heard of. @type {Map<string, string>} */
  const heard = new Map();

  /** News must say whose they are, also to a guest who has just gone on to another member. */
  function learnNames() {
    if (app.station_enabled) return; // there `orders` are those of all guests, in another form
    for (const { status, lines } of allOrders()) if (isOpen(status)) memberOf(lines[0]);
  }
  kesto_register_content_ready(learnNames, true);

  function sayChanges() {
    learnNames();
    const hasMessage = $('.guest-orders-dropped').length > 0;
    for (const order of allOrders()) {
      const { status, lines } = order;
      const [key, isTold] = [keyOf(lines[0]), hasMessage && isRefused(status)];
      if (!isTold && heard.has(key) && heard.get(key) !== status) vrel.say(newsOf(order));
      heard.set(key, status);
    }
  }

  /** @type {(order: Order, words?: string) => string} */
  const newsOf = ({ number, status, lines }, words = $('<i>').html(wordFor(status)).text()) =>
    `${[memberOf(lines[0]), number].filter(Boolean).join(' · ')}: ${words}`;

  function counters() {
    const statuses = allOrders().map(({ status }) => status);
    return {
      pending_counter: statuses.filter(isOpen).length,
      finished_counter: statuses.filter(isDone).length,
    };
  }

  function showOrders() {
    const list = vrel.ele.div('guest-orders', cards());
    vrel.play.methods.bars._all.modal(label('orders', null, true), list, NAME);
  }

  function cards() {
    const all = allOrders();
    if (all.length) return all.map(cardOf);
    const { div, btn } = vrel.ele;
    const close = () => vrel.play.methods.bars._all.closeAll();
    const toMenu = btn('kesto-btn-fat kesto-btn-100 button-green', label('to_the_menu', null, true), close);
    return [div('guest-orders-none', ['<i class="ion-ios-paper"></i>', label('no_orders', null, true), toMenu])];
  }

  /** An order that can't be drawn costs only itself, and keeps its number. @type {(order: Order) => JQuery} */
  function cardOf(order) {
    let drawn = vrel.ele.div('guest-order', $('<h3>').text(order.number));
    vrel.try(() => {
      drawn = card(order);
    }, console.error);
    return drawn;
  }

  /** Those that somebody still works on stand first, then the newest. */
  function allOrders() {
    const groups = Object.values(orders ?? {}).flatMap((offer) => Object.values(offer));
    return groups
      .map((rows) => Object.values(rows).filter((row) => !Number(row.order_articles_groups_parent_id)))
      .filter((lines) => lines.length)
      .map(asOrder)
      .sort((a, b) => Number(isOpen(b.status)) - Number(isOpen(a.status)) || b.id - a.id);
  }

  /** @type {(lines: Row[]) => Order} */
  function asOrder(lines) {
    const statuses = lines.map(statusOf);
    const [open, done] = [statuses.find(isOpen), statuses.find(isDone)];
    const isUnderWay = statuses.includes('running') || (open && done);
    const status = isUnderWay ? 'running' : (open ?? done ?? statuses[0]);
    return { id: Number(lines[0].id_order_group), number: lines[0].order_number, status, lines };
  }

  /** What a station cancels is "deleted" there, and a row without a status was rejected. @type {(line: Row) => string} */
  const statusOf = ({ order_status: status }) => (status === 'deleted' ? 'storno' : status || 'denied');

  /** Other members of a group have their own dishes and money, and maybe the same ids. @type {(line: Row) => boolean} */
  const isFromHere = ({ _host: host }) => !host || host === getFqdn(true);

  /** The names of a group's members, by their hosts. @type {Map<string, string>} */
  const names = new Map();

  /** In a group the guest must know where an order is made. Its host begins with the key of its app. @type {(line: Row) => string} */
  function memberOf(line) {
    const { _host: host } = line;
    if (!host || isFromHere(line)) return '';
    if (!names.has(host)) {
      names.set(host, '');
      const [key] = host.split('_');
      const id = String(vrel.app.isApp(false, true))
        .replace(/[^.]+$/, key)
        .replace(/\./g, '_');
      const read = (/** @type {string} */ _key, /** @type {unknown} */ name) => {
        names.set(host, asText(name ?? ''));
        drawAnew($('.guest-orders'));
      };
      new vrel.firebase.database().expose().get(`whitelabel/${id}/qk_app_name`, 'once', 'value', read);
    }
    return names.get(host) ?? '';
  }

  /** What the staff have said last. @type {(line: Row) => string} */
  const answerTo = (line) => vrel.comments.getLastStationComment(line.order_comment);

  /**
   * A payment covers what was due at that time. Only the staff can give back what they have cancelled since.
   * @type {(line: Row & { order_paid?: number }) => boolean}
   */
  function isPaidInVain(line) {
    const lines = allOrders().find((order) => order.lines.includes(line))?.lines ?? [];
    return Number(line.order_paid) - sumOf(lines) > 0.005;
  }

  /** An installed app may still have its last library, which tells only the colour. @param {string} status */
  const lookOf = (status) =>
    vrel.orders.getStatus?.(status) ?? {
      stage: /^(sent|new|running|participating|wait|chatting)$/.test(status) ? 'running' : 'done',
      colour: vrel.orders.getStatusColor(status),
      icon: 'ion-ios-paper',
    };

  /** @type {(status: string) => boolean} */
  const isOpen = (status) => ['waiting', 'running'].includes(lookOf(status).stage);

  /** @type {(status: string) => boolean} */
  const isRefused = (status) => status === 'denied' || vrel.basket.badStatuses.includes(status);

  /** @type {(status: string) => boolean} */
  const isDone = (status) => !isOpen(status) && !isRefused(status);

  /** Each member of a group has ids of its own. @type {(line: Row) => string} */
  const keyOf = ({ _host: host = getFqdn(true), id_order: id }) => `${host}:${id}`;

  /** @param {(known: Record<string, number>) => void} change */
  function keep(change) {
    const known = vrel.helpers.json.parse(vrel.storage.get(LINES));
    change(known);
    vrel.storage.set(LINES, JSON.stringify(known));
  }

  /** What the guest waits for in vain, and has not read of. @type {Row[]} */
  let news = [];

  const markTold = () =>
    keep((known) => {
      for (const line of news) known[keyOf(line)] = TOLD;
    });

  /**
   * Says on whichever page the guest is what is finished, and what the staff have cancelled. Until that is read, a later
   * page says it too. A hidden tab leaves it to the one that they look at.
   */
  function tellOutcome() {
    const isListShown = $('.vrelModal[aria-hidden="false"] .guest-orders').length > 0;
    const all = allOrders();
    /** @type {Order[]} */
    const finished = [];
    /** @type {string[]} */
    const answers = [];
    keep((known) => {
      for (const order of all) {
        const isPast = Date.now() - known[lastOpenOf(order)] > DAY;
        note(order, known);
        if (document.hidden) continue;
        const fresh = takeAnswers(order, known);
        if (!isPast) answers.push(...fresh);
        if (!isOpen(order.status) && takeFinished(order, known)) finished.push(order);
      }
      const refused = all.flatMap(({ lines }) => lines).filter((line) => isRefused(statusOf(line)));
      news = refused.filter((line) => known[keyOf(line)] === AWAITED);
    });
    if (document.hidden) return;
    if (isListShown) markTold();
    else {
      for (const answer of answers) {
        // Two of a dish are two lines, which may get the same answer one after the other.
        const isShown = $('.kesto-toast-title').is((_index, { textContent }) => textContent === answer);
        if (!isShown) vrel.toast.new($('<span>').text(answer), 'ion-chatbubble', 'info', '', TIME_TO_READ);
      }
      finished.forEach(tellFinished);
      tellDropped();
    }
  }

  /** @type {(order: Order) => string} */
  const lastOpenOf = ({ lines }) => `${keyOf(lines[0])}:open`;

  /** How many answers the guest has heard. @type {(order: Order) => string} */
  const answersOf = ({ lines }) => `${keyOf(lines[0])}:answers`;

  /** What the staff have wanted to be told of it. Not all servers say that. @type {(order: Order) => string[]} */
  const toldOf = ({ lines }) => lines[0].order_told ?? [];

  /** @param {Order} order @param {Record<string, number>} known */
  function note(order, known) {
    for (const line of order.lines) {
      const [key, status] = [keyOf(line), statusOf(line)];
      if (isOpen(status)) known[key] = known[key] === TOLD ? TOLD : AWAITED;
      else if (isDone(status)) known[key] &&= READY;
    }
    const wished = order.lines.map((line) => Number(line.order_value2) * 1000 || 0);
    if (!isOpen(order.status)) return;
    known[lastOpenOf(order)] = Math.max(Date.now(), ...wished);
    known[answersOf(order)] ??= toldOf(order).length;
  }

  /** A dish that takes longer is no outcome, but its guest waits for it. @param {Order} order @param {Record<string, number>} known */
  function takeAnswers(order, known) {
    const fresh = isOpen(order.status) ? toldOf(order).slice(known[answersOf(order)]) : [];
    if (isOpen(order.status)) known[answersOf(order)] = toldOf(order).length;
    else delete known[answersOf(order)];
    return fresh.map((answer) => newsOf(order, answer));
  }

  /** Forgets an order that is over, and tells whether it is news. @param {Order} order @param {Record<string, number>} known */
  function takeFinished(order, known) {
    const isPast = Date.now() - known[lastOpenOf(order)] > DAY;
    const ready = order.lines.map(keyOf).filter((key) => known[key] === READY);
    for (const key of ready) delete known[key];
    if (isPast) delete known[lastOpenOf(order)]; // until then it may be found once more, by a page that got no reply
    return ready.length > 0 && !(isPast && lookOf(order.status).stage === 'done');
  }

  // It may be over before its guest, whose line was dead, hears that it has arrived.
  kesto_register_on_order_sent(NAME, ({ id_order_group: group }) => {
    keep((known) => {
      for (const order of allOrders()) {
        const [line] = order.lines;
        if (`${line.id_order_group}` !== `${group}` || !isFromHere(line) || lastOpenOf(order) in known) continue;
        if (!line.order_status) continue; // servers may reply with little more than the ids
        known[lastOpenOf(order)] = Date.now();
        for (const key of order.lines.map(keyOf)) known[key] ??= AWAITED;
      }
    });
    tellOutcome();
  });

  /** @param {Order} order */
  function tellFinished(order) {
    heard.set(keyOf(order.lines[0]), order.status);
    vrel.toast.new($('<span>').text(newsOf(order)), lookOf(order.status).icon, 'success', '', TIME_TO_READ);
  }

  /** The reason may come after the status, and staff may take back what they have cancelled by mistake. */
  function tellDropped() {
    const message = $('.guest-orders-dropped');
    const dishes = alike(news).map(dish);
    if (!dishes.length) vrel.popup.close(message.closest('.popup-classic'));
    else if (message.length) message.empty().append(dishes);
    else {
      const close = vrel.ele.btn('info cancel', label('close'), markTold);
      vrel.popup.classic(label('sorry'), vrel.ele.div('guest-orders-dropped', dishes), false, [close]);
    }
  }
  document.addEventListener('visibilitychange', () => {
    if (!app.station_enabled) tellOutcome(); // there `orders` are those of all guests, in another form
  });

  /** @type {(lines: Row[]) => Row[]} */
  const dueOf = (lines) => lines.filter((line) => !isRefused(statusOf(line)));

  /** @type {(lines: Row[]) => number} */
  const tipOf = (lines) => Number(dueOf(lines)[0]?.order_tip) || 0;

  /** @type {(lines: Row[]) => number} */
  const sumOf = (lines) => dueOf(lines).reduce((sum, line) => sum + (Number(line.save_menu_price) || 0), tipOf(lines));

  /** @type {(order: Order) => JQuery} */
  function card({ id, number, status, lines }) {
    const { div } = vrel.ele;
    const { colour, icon } = lookOf(status);
    const [due] = dueOf(lines);
    const total = sumOf(lines);
    const tip = tipOf(lines);
    const money = (/** @type {number} */ sum) =>
      `${format.price(sum)} ${isFromHere(lines[0]) ? kesto_get_currency() : ''}`;
    const isOpenPayment = Number(due?.order_payment_open) > 0;
    const pay = isOpenPayment ? wayToPay(due) : '';
    const isUnpaid = isOpenPayment && pay !== false;
    // Once this device has paid, the servers may still have to hear of it.
    const payment = isUnpaid ? label('not_paid') : Number(due?.order_paid) || pay === false ? label('paid') : '';
    const facts = [memberOf(lines[0]), number, placeOf(lines[0]), payment].filter(Boolean);
    const head = div('guest-order-head', [
      div('guest-order-mark', `<i class="${icon}"></i>`),
      $('<h3>').html(wordFor(status)),
      div(
        'guest-order-number',
        facts.map((fact, index) => $('<span>').text(facts[index + 1] ? `${fact} · ` : fact)),
      ),
      total > 0 && div('guest-order-total').text(money(total)),
    ]);
    const content = [
      head,
      ...alike(lines).map(dish),
      tip > 0 && div('guest-order-tip', [$('<span>').text(label('tip')), $('<span>').text(money(tip))]),
      pay && vrel.ele.btn('kesto-btn-fat kesto-btn-100 button-green', label('rule_pay_now'), () => pay(setCounters)),
    ];
    const attributes = { 'data-group': id, 'data-colour': colour };
    return div(`guest-order${isOpen(status) ? ' is-open' : ''}`, content, attributes);
  }

  /**
   * What asks for the payment belongs to the plug-in that takes it. False once it has the money, though the servers may
   * still have to hear of that.
   * @type {(line: Row) => '' | false | ((paid: () => void) => void)}
   */
  const wayToPay = (line) =>
    isFromHere(line) ? kesto_call_function('order_rules', 'wayToPay', { group: line.id_order_group }) : '';

  /** Where it is brought to. @type {(line: Row) => string} */
  function placeOf({ seat, USER_INFO }) {
    const { table, contact, no_checkin_qrcode: checkIn } = vrel.helpers.json.parse(USER_INFO).RULEDATA ?? {};
    if (table?.no) return `${label('rule_table_no')} ${asText(table.no)}`;
    const room = seat || contact?.room_number || checkIn?.room_number;
    return room ? `${label('insert_room')} ${asText(room)}` : '';
  }

  /** @type {(status: string) => string} */
  const wordFor = (status) => label(`order_status_${status}`, null, true);

  /**
   * An order has no quantities: equal rows make one line, also where rounding has made one of them dearer.
   * @type {(lines: Row[]) => Row[][]}
   */
  function alike(lines) {
    const found = new Map();
    for (const line of lines) {
      const key = [
        line.order_value,
        line.order_readable_name,
        isRefused(statusOf(line)),
        wishesOf(line),
        answerTo(line),
      ].join();
      found.set(key, [...(found.get(key) ?? []), line]);
    }
    return [...found.values()];
  }

  /** The size, and the guest's own words. @type {(line: Row) => string} */
  function wishesOf({ order_ingredients: size, order_comment, order_value2: wished }) {
    const [first] = Object.values(vrel.helpers.json.parse(order_comment));
    const isOwn = Array.isArray(first) && asText(first[3]) !== '2';
    const due = Number(wished) > 0 && time.output.chat_date(Number(wished), true);
    return [due, size === 'large' && label('size_large'), isOwn && asText(first[1] ?? '')].filter(Boolean).join(' · ');
  }

  /** @type {(equal: Row[]) => JQuery} */
  function dish(equal) {
    const { div } = vrel.ele;
    const [line] = equal;
    const article = isFromHere(line) && kesto_get_localCache('articles', line.order_value);
    const isDropped = isRefused(statusOf(line));
    // Only the view that is shown knows the name in the guest's language.
    const name = article ? div('', locale(article.menu_name)) : div().text(line.order_readable_name ?? '');
    return div(`guest-order-line${isDropped ? ' is-dropped' : ''}`, [
      div('guest-order-amount', `${equal.length}×`),
      div('guest-order-name', [
        name,
        wishesOf(line) && div('guest-order-wishes').text(wishesOf(line)),
        isDropped && $('<small>').html(wordFor(statusOf(line))),
        isDropped && isPaidInVain(line) && $('<strong class="guest-order-paid">').text(label('order_paid_canceled')),
        answerTo(line) && $('<q>').text(answerTo(line)),
      ]),
      article && Number(article.menu_pics) > 0 && vrel.ele.img(picture.get(article.menu_pics) ?? ''),
    ]);
  }
})();

// The account opens and closes by itself, which is why this entry is drawn by hand.
kesto_extend_template('mobile', 'bars', 'bottom_bar_profile', (bar) =>
  bar.append(`
    <div class="kesto-element-bars-entry" data-designer="bar_bottom_bar_profile" v-on:click="click_bottom_bar_profile()">
      <i class="ion-person" data-designer="bottom_bar_profile_icon" v-bind:style="{ color: getIconColor() }"></i>
      <span data-designer="bottom_bar_profile_text" v-text="label('profile')"></span>
    </div>`),
);
kesto_extend_play('bars', 'bottom_bar_profile', 'methods', 'click_bottom_bar_profile', () => {
  vrel.play.methods.bars.profile.click_profile();
});
