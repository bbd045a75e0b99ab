// What the buttons of articles do: dishes go into the basket, requests go out at once.
(() => {
  const PHONE = '+41 44 555 01 00';

  /** @param {string | number} articleId */
  function order(articleId) {
    const article = kesto_get_localCache('articles', articleId);
    if (article && vrel.helpers.article.getType(articleId) === 'request') request(articleId, article.id_menu_cart);
    else vrel.basket.prepare(articleId, () => vrel.basket.set(), true);
  }

  /**
   * A request has a basket of its own: what the guest has chosen beside it stays where it is.
   * @param {string | number} articleId
   * @param {string | number} offerId
   */
  function request(articleId, offerId) {
    /** @type {import('../../../src/types/orders').Basket} */
    const own = {};
    const send = () => vrel.basket.order.start(own, true, offerId);
    // Its article shows no price, though it may have one.
    const nameThePrice = () => {
      const price = vrel.basket.calculate.getBasketTotal(offerId, false, false, own[offerId]);
      if (!Number(price)) return send();
      const title = locale(vrel.cache.get('articles', 'menu_name', articleId));
      const button = vrel.ele.btn('success', label('send_request'), send);
      vrel.popup.classic(title, `${price} ${kesto_get_currency()}`, true, [button]);
    };
    vrel.basket.prepare(articleId, () => vrel.basket.set(own, nameThePrice), true);
  }

  kesto_register_function('articles', 'orderArticle', ({ articleId }) => order(articleId));

  kesto_extend_play('articles', 'request', 'bindings', 'MOBILE', {
    /** @this {{ id_menu: string | number }} */
    btn() {
      order(this.id_menu);
    },
  });

  window.$KESTO_REGISTER_BUTTON_FUNCTION ??= {};
  window.$KESTO_REGISTER_BUTTON_FUNCTION.call_us = (articleId) => {
    const number = vrel.ele.new('a', PHONE, '', { href: `tel:${PHONE.replace(/ /g, '')}` });
    const title = locale(vrel.cache.get('articles', 'menu_name', articleId));
    vrel.popup.classic(title, number, false, [vrel.ele.btn('info', label('close'))]);
  };

  kesto_listen_on_message('articles', 'ready', (value) => {
    if (value?.text) vrel.toast.new($('<span>').text(value.text), '', '', '', 8000);
  });
})();
