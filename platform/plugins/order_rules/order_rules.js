// What a guest settles before an order is sent: who they are, where they sit, how they pay.
(() => {
  /** @typedef {(data?: unknown) => void} Pass */
  /** @typedef {string | number} Group the order that is paid for, by its number */

  const LONGEST_TABLE_NUMBER = 3;
  const DUE = 'order_rules.due';
  const [OPEN, PAID] = ['open', 'paid'];

  /** A table with its stand. The field for the number lies on the stand. */
  const TABLE = `<svg viewBox="0 0 350 236" aria-hidden="true">
    <path d="M0 0h350v236H0z" fill="var(--accent-tint)"/>
    <path d="M0 164h350v72H0z" fill="var(--main)"/>
    <path d="M0 164h350v8H0z" fill="#fff" opacity=".22"/>
    <g opacity=".25">
      <ellipse cx="42" cy="197" rx="22" ry="5"/><ellipse cx="180" cy="202" rx="102" ry="9"/>
      <ellipse cx="299" cy="199" rx="28" ry="6"/>
    </g>
    <path d="M24 142h29l-4 55H28z" fill="#fffdfa"/><path d="M25.500 162h26L49 197H28z" fill="#f7d774"/>
    <path d="M215 33h16q11 0 13 11l23 157h-52z" fill="#c9d3d6"/>
    <path d="M122 33h100q11 0 13 11l19 157H90l19-157q2-11 13-11z" fill="#fffdfa"/>
    <path d="M128 49h88q7 0 8 7l15 131H105l15-131q1-7 8-7z" fill="none" stroke="var(--accent)" stroke-width="3"/>
    <path d="M300 160q0-24-26-50m26 50q3-36 0-72m0 72q4-28 22-50" fill="none" stroke="#4e8c3f" stroke-width="4"/>
    <circle cx="270" cy="100" r="13" fill="#e2543a"/><circle cx="270" cy="100" r="4" fill="#962c1a"/>
    <circle cx="299" cy="76" r="15" fill="#f2b04a"/><circle cx="299" cy="76" r="6" fill="#a8631a"/>
    <circle cx="327" cy="100" r="12" fill="#fffaf0"/><circle cx="327" cy="100" r="4" fill="#e0a038"/>
    <path d="M281 158h37l-4 42h-29z" fill="#e7f0ee"/>
  </svg>`;

  /** @type {(name: string, isPayment: boolean, icon: string, fn: (pass: Pass, ...more: any[]) => void, onLoad?: () => unknown) => void} */
  const addRule = (name, isPayment, icon, fn, onLoad) => {
    const [title, text] = [`rule_${name}`, `rule_${name}_text`];
    // It is asked while the rule isn't passed: then the title is the question again.
    const condition = () => setTitle(name, title);
    kesto_register_order_rule(name, isPayment, title, text, 'button-f-green', icon, fn, onLoad, undefined, condition);
  };

  /**
   * The line of a passed rule shows its title, which is then what the guest has answered.
   * @param {string} name @param {string | { en: string }} title the key of a text, or the words themselves
   */
  function setTitle(name, title) {
    Object.assign(window.$KESTO_REGISTER_ORDER_RULE?.[name] ?? {}, { title });
    return true;
  }

  addRule('contact', false, 'ion-person', askForName);
  addRule('table', false, 'ion-location', askForTable);
  addRule('pay_on_site', true, 'ion-cash', (pass) => pass());
  addRule('pay_card', true, 'ion-card', (pass, _rules, total) => payByCard(pass, total));
  // Only those who are checked in have a bill.
  addRule(
    'room_bill',
    true,
    'kesto-icon kesto-icon-bed',
    (pass) => pass(),
    () => login.isLoggedIn() || 'hide',
  );

  kesto_register_credit_card_method('pay_card', 'Demo Pay', true, saveCard);

  // A reload during "Pay now" leaves an order unpaid. The question comes again when the guest's orders are known.
  const cutOff = new Set(Object.keys(payments()));
  /** The questions that are open. @type {Set<() => void>} */
  const questions = new Set();
  kesto_register_on_orders_changed('pay_card', () => {
    for (const follow of questions) follow();
    settle();
  });
  kesto_register_content_ready(settle, true); // the guest may have come back to that member
  awaitPayment(); // a reload may have cut the order off
  // Of an order that was found later, nobody has said that it waits for its payment.
  kesto_register_on_order_sent('pay_card', ({ id_order_group: group = '' }) => {
    if (openRows(group).length) collectNew(group, vrel.popup.thank_you);
  });

  // Guests have written these values: they become elements here, and never markup.
  kesto_register_station_rule_display('table', ({ no }, _data, _order, _block, newHeading) => {
    newHeading($('<span>').text(`${label('rule_table_no')} ${no}`), '', 'ion-location').addClass('kesto-rules-place');
  });
  /** @param {unknown} number @param {(title: unknown, text: unknown, icon: string) => JQuery} newHeading */
  const showRoom = (number, newHeading) =>
    newHeading($('<span>').text(`${label('insert_room')} ${number}`), '', 'kesto-icon kesto-icon-room').addClass(
      'kesto-rules-place',
    );
  kesto_register_station_rule_display('no_checkin_qrcode', ({ room_number }, _data, _order, _block, newHeading) => {
    showRoom(room_number, newHeading);
  });
  kesto_register_station_rule_display('contact', ({ name, room_number }, _data, _order, _block, newHeading, newRow) => {
    const who = $('<span>').text(`${name}`);
    if (room_number) showRoom(room_number, newHeading);
    // Without a place, staff call out the name.
    else if (name) newHeading(who, '', 'ion-person').addClass('kesto-rules-place');
    if (name && room_number) newRow(label('name'), who);
  });
  for (const [name, icon] of [
    ['pay_on_site', 'ion-cash'],
    ['pay_card', 'ion-card'],
    ['room_bill', 'kesto-icon kesto-icon-bed'],
  ])
    kesto_register_station_rule_display(name, (_value, { RULEDATA }, order, _block, newHeading) => {
      // A guest's own profile may name any rule, and only those who are checked in have a bill.
      if (!RULEDATA?.[name] || (name === 'room_bill' && !order.seat)) return;
      // An order reaches the staff before its guest has confirmed the payment, which may never happen. What was paid
      // stays so when dishes are cancelled.
      const isOpen = 'order_payment_open' in order && Number(order.order_payment_open) > 0;
      const isPaid = 'order_paid' in order && Number(order.order_paid) > 0;
      const paid = isPaid && `${label('paid')} ${format.price(order.order_paid)} ${qk_currency}`;
      const line = newHeading(label(`rule_${name}`), isOpen ? label('not_paid') : paid, icon);
      line.addClass(isOpen ? 'kesto-rules-heed' : 'kesto-rules-framed').toggleClass('kesto-rules-paid', !!paid);
    });

  /**
   * Where the rule's value is "room", the order is brought to the guest: the room is asked for too.
   * @param {Pass} pass @param {Record<string, any>} rules @param {string} _total @param {string} key @param {(string | number)[]} numbers
   */
  function askForName(pass, rules, _total, key, [number]) {
    const known = vrel.firebase.auth.isRealUser() && vrel.firebase.auth.user?.displayName;
    const name = vrel.ele.input('name', 'text', known, { autocomplete: 'name', maxlength: 60, enterkeyhint: 'go' });
    const room = vrel.ele.input('room', 'text', '', { autocomplete: 'off', maxlength: 10, enterkeyhint: 'go' });
    const hasRoom = rules[number]?.[key] === 'room';
    const content = vrel.ele.div('order-rules-name', [
      vrel.ele.new('label', [label('rule_contact_text'), name]),
      hasRoom && vrel.ele.new('label', [label('insert_room'), room]),
    ]);
    const answered = (/** @type {string} */ name, /** @type {string | undefined} */ room_number) => {
      const words = [name, room_number && `${label('insert_room')} ${room_number}`].filter(Boolean).join(', ');
      setTitle('contact', { en: $('<i>').text(words).html() });
      pass({ name, room_number });
    };
    askFor('rule_contact', content, hasRoom ? name.add(room) : name, answered, { no_fullscreen: true });
  }

  /** @param {Pass} pass */
  function askForTable(pass) {
    // A phone's own keyboard would cover the keys.
    const attributes = { inputmode: 'none', autocomplete: 'off', placeholder: '?', 'aria-label': label('rule_table') };
    const field = vrel.ele.input('table', 'text', '', attributes);
    field.on('input', () => field.val(String(field.val()).replace(/\D/g, '').slice(0, LONGEST_TABLE_NUMBER)));
    const onKeyUp = () => void field.trigger('input');
    const content = [
      vrel.ele.div('order-rules-table', [TABLE, field]),
      vrel.ele.new('p', label('rule_table_text')),
      vrel.ele.numberKeyboard(field, { trash: false, emptyAfterNine: true, onKeyUp }),
    ];
    askFor('rule_table', vrel.ele.div('order-rules-seat', content), field, (no) => {
      setTitle('table', { en: `${label('rule_table_no')} ${no}` });
      pass({ no });
    });
    field.closest('.order-rules-dialog').addClass('order-rules-at-table');
  }

  /**
   * A dialog that goes on once each of its fields holds something.
   * @param {string} title @param {JQuery} content @param {JQuery} fields @param {(...answers: string[]) => void} answered
   * @param {object} [options]
   */
  function askFor(title, content, fields, answered, options) {
    const answers = () => fields.get().map((field) => String($(field).val()).trim());
    const firstEmpty = () => fields[answers().indexOf('')];
    const goOn = () => {
      if (firstEmpty()) return firstEmpty().focus();
      vrel.modal.close(dialog, true);
      answered(...answers());
    };
    const words = `${label('continue')} ${vrel.ele.icon(vrel.icons.next)}`;
    const button = vrel.ele.btn('order-rules-next kesto-btn-fat kesto-btn-100', words, goOn);
    const update = () =>
      void button.toggleClass('disabled', !!firstEmpty()).attr('aria-disabled', String(!!firstEmpty()));
    update();
    fields.on('input', update).on('keydown', ({ key }) => {
      if (key === 'Enter') goOn();
    });
    const dialog = openDialog(title, content, { footer_html: button, width: 440, ...options });
    (firstEmpty() ?? fields[0]).focus({ preventScroll: true });
  }

  /** The credit comes first, and a card pays the rest. @param {Pass} pass @param {string} total */
  function payByCard(pass, total) {
    const charge = (/** @type {string} */ amount) => {
      const ready = () => {
        awaitPayment();
        // What a rule passes goes to the servers and to staff, so nothing of the card does. The credit must: in whichever
        // tab the payment is asked for, the order tells what goes towards it.
        const credit = Number(total) - Number(amount);
        pass(credit ? { credit: format.price(credit) } : true);
      };
      if (Number(amount) > 0) chooseCard(ready);
      else ready();
    };
    const chargeAll = () => charge(total);
    vrel.payment.credit.getOpenCredit(total, chargeAll, charge, chargeAll);
  }

  /** The app forgets it with the next order that waits for its payment. */
  function awaitPayment() {
    kesto_register_on_pending_payment(({ id_order_group: group = '' }, _basket, showMessage) =>
      collectNew(group, () => showMessage(true)),
    );
  }

  /** @param {() => void} chosen */
  function chooseCard(chosen) {
    const { payment } = vrel;
    /** @type {JQuery[]} */
    const dialogs = [];
    const page = () => {
      const container = vrel.ele.div();
      dialogs.push(openDialog('rule_pay_card', container).addClass('order-rules-card'));
      return container;
    };
    const done = () => {
      vrel.modal.close(dialogs, true);
      chosen();
    };
    const newCard = () => {
      const container = page();
      const entered = (/** @type {any} */ card) => {
        if (!card.save_cc) done();
        // The guest may have gone back meanwhile.
        else saveCard(card, () => container.closest('body > :not([data-success])').length && done());
      };
      payment.creditCardForm(container, entered, label('continue'), '', '', true);
    };
    const askForCode = () => payment.cvvForm(page(), done, label('continue'));
    const rules = $('[data-rules-of]').last();
    const show = (/** @type {any[]} */ cards) => {
      loader.stop();
      if (rules.is('[data-success="0"]')) return; // the guest has left them meanwhile
      if (cards.length) payment.displayCreditCards(cards, page(), askForCode, newCard);
      else newCard();
    };

    if (!vrel.firebase.auth.isRealUser()) return newCard();
    loader.start();
    payment.getCreditCards('', show, loader.stop);
  }

  /** The card may be stored though no answer has come: the next press, and what the browser repeats, ask for the same. */
  let cardMark = '';

  /** The demo has no provider: of a card it keeps the brand alone. @param {any} card @param {() => void} saved */
  function saveCard(card, saved) {
    if (loader.isShown()) return;
    cardMark ||= random.string(20);
    const mark = `${cardMark}-${vrel.firebase.auth.user?.uid}`; // the next customer's card is another one
    const fields = { brand: vrel.payment.getCreditCardType(card.cc_no), retryAmount: 0, _: mark };
    const target = 'payments/AppUser/Card/Add';
    const answered = () => {
      cardMark = '';
      saved();
    };
    vrel.ask({ to: 'plugin', target, fields, auth: 'FIREBASE', withLoader: true, answered });
  }

  /** In a group app, only the member that has taken the order hears of its payment. @param {Group} group @returns {any[]} */
  const rowsOf = (group) =>
    Object.values(orders)
      .flatMap((offer) => Object.values(offer).flatMap((rows) => Object.values(rows)))
      .filter(({ id_order_group: id, _host: host }) => `${id}` === `${group}` && (!host || host === getFqdn(true)));

  /** A row without a status was rejected. @param {{ order_status: string | null }} row */
  const isDropped = ({ order_status: status }) =>
    !status || status === 'denied' || vrel.basket.badStatuses.includes(status);

  /** Staff may take dishes back while the guest is asked, and another tab may pay. @param {Group} group */
  const openRows = (group) => rowsOf(group).filter((row) => Number(row.order_payment_open) && !isDropped(row));

  /** The servers have the last word: a price may have changed while the guest was choosing. @param {Group} group */
  const amountOf = (group) => {
    const rows = openRows(group);
    const charged = rows.reduce((sum, row) => sum + Number(row.save_menu_price), Number(rows[0]?.order_tip) || 0);
    const { RULEDATA } = vrel.helpers.json.parse(rows[0]?.USER_INFO);
    const left = charged - (Number(RULEDATA?.pay_card?.credit) || 0);
    return Math.max(Number(format.price(left)), 0); // nobody pays a fraction of a cent
  };

  /**
   * What the device remembers: the orders that the servers think unpaid, and which of them are paid.
   * @returns {Record<string, typeof OPEN | typeof PAID>}
   */
  function payments() {
    return vrel.helpers.json.parse(vrel.storage.get(DUE));
  }

  /** Each member of a group app numbers its orders by itself. @param {Group} group */
  const keyOf = (group) => `${group}@${getFqdn(true)}`;

  /** @param {Group} group @param {typeof OPEN | typeof PAID} [payment] none once the servers know of it */
  const remember = (group, payment) =>
    vrel.storage.set(DUE, JSON.stringify({ ...payments(), [keyOf(group)]: payment }));

  /** Another tab may have taken the payment, of which the servers hear later. @param {Group} group */
  const isPaid = (group) => payments()[keyOf(group)] === PAID;
  addEventListener('storage', () => {
    for (const follow of questions) follow();
  });

  /**
   * What the device remembers under its number is from before the demo began anew.
   * @param {Group} group @param {() => void} thank
   */
  function collectNew(group, thank) {
    remember(group);
    collect(group, thank);
  }

  /**
   * The order is in the kitchen already. Here a provider would have the bank ask the guest. Whoever doesn't pay now is
   * asked again at the next start.
   * @param {Group} group @param {() => void} thank
   */
  function collect(group, thank) {
    const rows = rowsOf(group);
    if (!rows.length) return tellSignedOut();
    if (rows.every(isDropped)) return tell(label('sorry'), label('order_status_storno'));
    if (isPaid(group)) return thank();
    remember(group, OPEN);
    const paid = () => {
      remember(group, PAID);
      vrel.basket.order.orderSuccessful(group);
      thank();
    };
    if (openRows(group).length && !amountOf(group)) return paid();

    const sum = vrel.ele.div('order-rules-sum');
    const button = vrel.ele.btn('order-rules-next kesto-btn-fat kesto-btn-100', label('rule_pay_now'), () => {
      follow();
      if (!isOpen()) return;
      vrel.modal.close(dialog, true);
      if (rowsOf(group).length) paid();
      else tellSignedOut();
    });
    const content = vrel.ele.div('order-payment', [sum, vrel.ele.new('p', label('rule_pay_now_text'))]);
    // The sheet also closes by a tap beside it, which few mean.
    const onCancel = () => {
      const again = vrel.ele.btn('success', label('rule_pay_now'), () => collect(group, thank));
      tell('', label('order_payment_open'), again);
    };
    const dialog = openDialog('rule_pay_now', content, {
      footer_html: button,
      no_fullscreen: true,
      width: 440,
      onCancel,
    });

    const isOpen = () => dialog.is('body > :not([data-success])');
    const { auth } = vrel.firebase;
    const hasAccount = auth.isRealUser();
    const follow = () => {
      if (!isOpen()) return void questions.delete(follow);
      // After a sign-in in another tab the order is on its way to the account. That of an account stays there.
      if (!hasAccount && !rowsOf(group).length && !isPaid(group) && auth.user) return;
      sum.text(`${format.price(amountOf(group))} ${qk_currency}`);
      // Of what the staff have cancelled, the guest learns from the bar.
      if (openRows(group).length && !isPaid(group)) return;
      vrel.modal.close(dialog, true);
      if (isPaid(group)) thank();
      // The waiter has taken it, maybe long after the order was served.
      else if (Number(rowsOf(group)[0]?.order_paid)) vrel.popup.thank_you();
      else if (!rowsOf(group).length) tellSignedOut();
    };
    questions.add(follow);
    follow();
  }

  // The list of the guest's orders leads back to a payment that was left for later.
  kesto_register_function('order_rules', 'wayToPay', ({ group }) => {
    const pay = (/** @type {() => void} */ paid) => {
      const thank = () => {
        vrel.popup.thank_you();
        paid();
      };
      // Another tab may have taken it since the list was drawn.
      if (isPaid(group)) thank();
      else collect(group, thank);
    };
    return !isPaid(group) && pay;
  });

  /** @param {string} title @param {string} words @param {JQuery[]} more buttons */
  const tell = (title, words, ...more) =>
    vrel.popup.classic(title, words, false, [vrel.ele.btn('info cancel', label('close')), ...more]);

  /** Another tab may have signed the guest out. */
  const tellSignedOut = () => tell('', `${label('order_payment_open')} ${label('order_ask_to_pay')}`);

  /**
   * Sees to the payments that an earlier page has left open. Only whoever has made the order is asked, and nobody twice:
   * the line may have broken when the servers were to hear of a payment.
   */
  function settle() {
    for (const key of Object.keys(payments())) {
      const [group] = key.split('@');
      // Of a payment that this page has asked for, another tab may still have to learn.
      if (!cutOff.has(key) || key !== keyOf(group) || !rowsOf(group).length) continue;
      if (!openRows(group).length) {
        if (isPaid(group)) remember(group);
        continue;
      }
      cutOff.delete(key);
      if (isPaid(group)) vrel.basket.order.orderSuccessful(group);
      else collect(group, vrel.popup.thank_you);
    }
  }

  /** @param {string} title @param {JQuery} content @param {object} [options] */
  function openDialog(title, content, options) {
    const dialog = vrel.modal.new(label(title), content, true, [], null, { no_cancel_button: true, ...options });
    return dialog.addClass('order-rules-dialog');
  }
})();
