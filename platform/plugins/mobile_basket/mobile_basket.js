// The button that opens the basket, with the number of what it holds.
(() => {
  /**
   * The open offer. Where none is open, as on the start page, the one from which the guest has chosen something. What
   * was chosen on an intro slide shows everywhere: no way leads back there.
   */
  function meantOffer() {
    const shown = vrel.plugins.swiper.getActive().attr('data-offer') ?? 0;
    const isOfferOpen = Number(shown) > 0;
    // A look at what was chosen on a slide has made that the active offer.
    const offer = isOfferOpen ? shown : vrel.active.offer;
    const { hasOneItem } = vrel.basket.helpers;
    if (hasOneItem(offer)) return offer;
    const filled = Object.keys(basket).find((id) => {
      // The device also keeps the baskets of views that aren't shown.
      const row = kesto_get_localCache('offers', id);
      return row && hasOneItem(id) && (!isOfferOpen || row.cart_type === 'info');
    });
    return filled ?? offer;
  }

  const count = () => Object.keys(basket[meantOffer()] ?? {}).filter((key) => key !== 'meta').length;

  function open() {
    vrel.active.offer = meantOffer();
    vrel.basket.display();
  }

  const title = { en: 'Tray', de: 'Tablett', es: 'Bandeja', fr: 'Plateau', it: 'Vassoio' };
  kesto_extend_bottom_top_profile('mobile_basket', 'fa fa-shopping-basket', title, false, false, '', open, {
    defaultType: 'bottom_bar',
    // The setting `mobile_basket_color` is meant for the counter, and would colour the icon too.
    customColor: 'currentColor',
    topBarIconName: 'icon_basket',
    topBarCounterName: 'basket_count',
    counter: true,
    counterFunction: count,
    counterCondition: () => count() > 0,
  });
})();

// Two of a dish for two days are two lines, and else would look alike.
kesto_extend_template('mobile', 'basketItem', 'mobile_basket', (line, { basketEntry }) => {
  const wished = Number(vrel.helpers.json.parse(basketEntry).order_value2);
  const text = wished > 0 && time.output.chat_date(wished, true);
  if (text) line.find('[data-designer="price_container"]').before($('<div>').text(text));
  return line;
});
