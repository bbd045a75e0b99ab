// What staff must notice without looking at the list: a new order, and that none can come.
{
  const { parts } = vrel.platforms.station.modules.requests;
  const SHOWN_FOR = 10_000;
  const KNOWN = 'station-known-orders';

  const stored = vrel.storage.get(KNOWN);
  /** An order rings once, whatever is done to it later. @type {Set<string>} */
  const known = new Set(Object.values(vrel.helpers.json.parse(stored)));
  let isListening = !!stored;
  /** @type {JQuery | undefined} */
  let popup;
  /** @type {JQuery | undefined} */
  let offline;

  /** What waits when a station starts is no news, save for what has come while its page was loading again. @param {StationList} list @param {Map<string, StationOrder>} orders */
  const announce = (list, orders) => {
    const news = isListening ? [...orders.values()].filter(({ id, isWaiting }) => isWaiting && !known.has(id)) : [];
    // A dish of another station may come here later, and is news then.
    const ours = [...orders.values()].filter(({ isForeign }) => !isForeign).map(({ id }) => id);
    for (const id of ours) known.add(id);
    isListening ||= list === 'open';
    if (list === 'open') vrel.storage.set(KNOWN, JSON.stringify(ours));
    if (!news.length) return;
    const isRefused = !!app.station_sound && !ring();
    if (app.station_alert || isRefused) showPopup(news, isRefused);
    else vrel.say(`${label('new_order')} ${news[0].lines[0].order_number}`);
  };

  /** Whether it is heard: browsers refuse sound until the page was touched. */
  const ring = () => {
    vrel.try(() => sounds.play('success'));
    return isDeviceApp || sounds.players.success?.paused === false;
  };

  /** It takes no focus and covers little: somebody may be typing. @param {StationOrder[]} news @param {boolean} isRefused */
  const showPopup = (news, isRefused) => {
    const [first] = news[0].lines;
    const more = news.length > 1 ? ` +${news.length - 1}` : '';
    const words = `<div class="station-news">
      ${label('new_order')} ${parts.card.text(first.order_number)}${more}
      <div>${parts.card.titleOf(first)}</div>
      ${isRefused ? `<small>${label('station_tap_for_sound')}</small>` : ''}
    </div>`;
    vrel.toast.close(popup);
    // Nobody has heard it, so it stays until somebody has seen it.
    popup = vrel.toast.new(words, 'ion-ios-bell', 'warning', '', isRefused ? false : SHOWN_FOR);
  };

  /** @param {boolean} isConnected */
  const showConnection = (isConnected) => {
    if (isConnected) vrel.toast.close(offline);
    else if (app.show_connection_details && !offline?.is(':visible:not(.leaving)'))
      offline = vrel.toast.new(label('you_are_offline_text'), 'ion-alert-circled', 'danger', '', false);
  };

  parts.alerts = { announce, showConnection };
}
