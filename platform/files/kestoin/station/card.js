// An order as a slip on the rail: where it goes, what to cook, and what the guest has asked for.
{
  const { parts } = vrel.platforms.station.modules.requests;
  // An installed app may still have its last library.
  const { asText = String } = vrel.helpers;

  /** What is longer would push the orders below it out of sight. The opened order has it all. */
  const LONGEST = 300;
  const MOST_COMMENTS = 10;
  const WARNING = 'ion-android-warning';

  /** Guests write names, tables and comments, and may send records in their place. @param {unknown} value */
  const words = (value) => asText(value ?? '');

  /** @param {unknown} value */
  const short = (value) => {
    const all = words(value);
    return all.length > LONGEST ? `${all.slice(0, LONGEST)}…` : all;
  };

  /** @param {unknown} value */
  const text = (value) => short(value).replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);

  /** The inside of a card. An order that can't be drawn costs only itself: by its number it can still be opened. @param {StationOrder} order */
  const markup = (order) => {
    let slip = `<div class="station-card-title">${text(order.lines[0].order_number)}</div>`;
    vrel.try(() => {
      slip = slipOf(order);
    }, console.error);
    return `<div class="station-card-slip">${slip}</div>`;
  };

  /** @param {StationOrder} order */
  const slipOf = ({ lines }) => {
    const { isCancelled } = parts.feed.rows;
    const counted = lines.filter((row) => !isCancelled(row));
    const shown = counted.length ? counted : lines;
    const status = statusOf(shown);
    const hasOneTime = shown.every((row) => Number(row.order_value2) === Number(shown[0].order_value2));
    const tip = Number(counted[0]?.order_tip) || 0;
    const total = counted.reduce((sum, row) => sum + (Number.parseFloat(String(row.save_menu_price)) || 0), tip);
    const sumPaid = Number(lines[0].order_paid);
    const paid = sumPaid ? ` · ${label('paid')} ${money(sumPaid)}` : '';
    const items = label(counted.length === 1 ? 'station_one_item' : 'station_items', null, false, {
      '%n%': counted.length,
    });
    return `<div ${lookOf(status, 'station-card-head')}>
        ${text(label(`order_status_${status}`))} <span>${text(lines[0].order_number)} ${waitOf(shown)}</span>
      </div>
      <div class="station-card-title">${titleOf(lines[0])}</div>
      ${allergiesOf(lines[0])}
      ${Number(counted[0]?.order_payment_open) ? note('ion-card', label('not_paid')) : ''}
      ${hasOneTime ? wishedTime(shown[0]) : ''}
      ${dishes(shown, hasOneTime, status)}
      <div class="station-card-foot">${items}${paid} <b>${total ? money(total) : ''}</b></div>`;
  };

  /** @param {string | null} status */
  const lookOf = (status, classes = '') => {
    // The last library, which an installed app may still have, gives both by the status itself.
    const { colour, icon } = vrel.orders.getStatus?.(status) ?? { colour: '', icon: '' };
    return `class="${classes} kesto-station-status ${icon}" data-status="${text(status)}" data-colour="${colour}"`;
  };

  /** @param {number} amount */
  const money = (amount) => `${format.price(amount)} ${text(kesto_get_currency())}`;

  /** Those of this station, where it has any. @param {StationRow[]} rows */
  const judgedOf = (rows) => {
    const mine = rows.filter(vrel.station.helpers.isOrderAssignedToMe);
    return mine.length ? mine : rows;
  };

  /** The board keeps the minutes up to date. Nobody waits yet for what is wished for later. @param {StationRow[]} rows */
  const waitOf = (rows) => {
    const due = judgedOf(rows).find((row) => parts.feed.rows.isOpen(row) && !Number(row.order_value2));
    const since = Number(due?.order_time);
    return since ? `<time data-since="${since}"></time>` : '';
  };

  /** That of the line which most needs this station. @param {StationRow[]} rows */
  const statusOf = (rows) => {
    const { isWaiting, isSettled } = parts.feed.rows;
    const judged = judgedOf(rows);
    return (judged.find(isWaiting) ?? judged.find((row) => !isSettled(row)) ?? judged[0]).order_status ?? null;
  };

  /** The place comes first, where the guest has named one. @param {StationRow} row */
  const titleOf = (row) => {
    const { table, contact, no_checkin_qrcode: checkIn } = guestOf(row).RULEDATA ?? {};
    const USERNAME = checkIn?.guest_name || contact?.name || row.USERNAME;
    if (table?.no) return `${label('rule_table_no')} ${text(table.no)} <span>${text(USERNAME)}</span>`;
    const seat = checkIn?.room_number || contact?.room_number || row.seat;
    const title = vrel.station.helpers.getOrderTitle('', { ...row, seat: short(seat), USERNAME: short(USERNAME) });
    // A name without a place is what the waiter calls out.
    return title.replace(/^ <span>([\s\S]*)<\/span>$/, '$1');
  };

  /** Cooks read the cards, and rarely open them. @param {StationRow} row */
  const allergiesOf = (row) => {
    const guest = guestOf(row);
    // They may have been told with the order.
    const told = new Set([guest.allergies, guest.RULEDATA?.allergies].filter(Boolean));
    if (!told.size) return '';
    const inWords = (/** @type {unknown} */ allergies) =>
      vrel.rules.inWords?.('allergies', { ...guest, allergies }) ?? words(allergies);
    const list = `${label('allergies')}: ${[...told].map(inWords).join(', ')}`;
    const isWhole = list.length <= LONGEST;
    return note(WARNING, list) + (isWhole ? '' : note(WARNING, label('station_allergies_cut')));
  };

  /** What the guest has said of themselves, and the rules that they passed. @param {StationRow} row */
  const guestOf = ({ USER_INFO }) => vrel.helpers.json.parse(USER_INFO);

  /** Equal dishes share a line. @param {StationRow[]} rows @param {boolean} hasOneTime @param {string | null} status the card's */
  const dishes = (rows, hasOneTime, status) => {
    const counts = new Map();
    for (const row of rows) {
      const [before, after] = dish(row, hasOneTime, status);
      counts.set(before + after, [before, (counts.get(before + after)?.[1] ?? 0) + 1, after]);
    }
    return [...counts.values()].map((pieces) => pieces.join('')).join('');
  };

  /** What stands before the count, and behind it. @param {StationRow} row @param {boolean} hasOneTime @param {string | null} status */
  const dish = (row, hasOneTime, status) => {
    const { isCancelled, isSettled, isWaiting, isOpen } = parts.feed.rows;
    const isMine = vrel.station.helpers.isOrderAssignedToMe(row);
    const state = isCancelled(row) ? 'is-cancelled' : isSettled(row) ? 'is-done' : '';
    // Where others still wait, a second cook would start it again.
    const isStarted = isMine && isOpen(row) && !isWaiting(row) && row.order_status !== status;
    const mark = isStarted
      ? `<small ${lookOf(row.order_status)}>${text(label(`order_status_${row.order_status}`))}</small>`
      : '';
    const notes = [sizeOf(row), hasOneTime ? '' : wishedTime(row), ...commentsOf(row)].join('');
    return [
      `<div class="station-card-dish ${state}${isMine ? '' : ' is-foreign'}"><b>`,
      `×</b> <div>${nameOf(row)}</div>${isMine ? mark : stationsOf(row)}
        ${notes && `<div class="station-card-notes">${notes}</div>`}</div>`,
    ];
  };

  /** @param {StationRow} row */
  const nameOf = ({ order_value, order_readable_name }) => {
    if (order_value === 'auth') return label('auth_article');
    const name = (kesto_get_localCache('articles', order_value) || {}).menu_name;
    const markup = (name && vrel.helpers.article.getName(name)) || text(order_readable_name) || label('unknown');
    // Owners may leave a tag open, which would take in all dishes below.
    return $('<template>').prop('innerHTML', markup).html();
  };

  /** @param {StationRow} row */
  const stationsOf = ({ order_value, id_menu_cart }) => {
    const offer = kesto_get_localCache('offers', id_menu_cart);
    const ids = String(
      vrel.station.helpers.getAssignedStations(order_value) || (offer && offer.id_station) || '',
    ).split(',');
    const names = ids.map((id) => id && kesto_get_localCache('stations', id).name).filter(Boolean);
    return names.length ? `<small>${text(names.join(', '))}</small>` : '';
  };

  /** Small is what a dish is anyway. @param {StationRow & { order_ingredients?: unknown }} row */
  const sizeOf = (row) => (row.order_ingredients === 'large' ? note('ion-plus', label('size_large')) : '');

  /** @param {StationRow} row */
  const wishedTime = ({ order_value2 }) =>
    Number(order_value2) ? note('ion-clock', time.output.chat_date(Number(order_value2), true)) : '';

  /** @param {StationRow} row */
  const commentsOf = ({ order_comment }) => {
    const comments = Object.values(vrel.helpers.json.parse(order_comment)).filter(Array.isArray);
    const texts = comments.map((comment) => comment[1]);
    const shown = texts.length > MOST_COMMENTS ? [texts.map(words).join(' · ')] : texts;
    return shown.map((one) => note('ion-chatbubble', one));
  };

  /** @param {string} icon @param {unknown} content */
  const note = (icon, content) => `<div class="station-card-note"><i class="${icon}"></i> ${text(content)}</div>`;

  parts.card = { markup, titleOf, text };
}
