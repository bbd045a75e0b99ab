// Asks for the size of a dish and for a word to the kitchen, before it goes into the basket.
(() => {
  /** What each size adds to the price. The servers charge the same. */
  const SIZES = { small: 0, large: 3 };
  /** The chef's table and the boat trips. */
  const ONE_SIZE = [507, 901, 902];
  const ADD = {
    en: 'Add to tray',
    de: 'Aufs Tablett',
    es: 'Añadir a la bandeja',
    fr: 'Ajouter au plateau',
    it: 'Aggiungi al vassoio',
  };

  const surchargeOf = (/** @type {unknown} */ size) => (size === 'large' ? SIZES.large : 0);
  const isThere = (/** @type {string | number} */ articleId) => {
    const article = kesto_get_localCache('articles', articleId);
    return article && !Number(article.deleted);
  };
  const withCurrency = (/** @type {number} */ price) => `${format.price(price)} ${kesto_get_currency()}`;

  /** @type {(articleId: string | number, next: () => void) => void} */
  function ask(articleId, next) {
    if ($('.vrelModal:not([data-success]) .order-options').length) return;
    const { div, btn, textarea } = vrel.ele;
    const sizes = ONE_SIZE.includes(Number(articleId)) ? [] : Object.keys(SIZES).map(choice);
    const comment = textarea('order_comment').attr({ maxlength: 200, rows: 2 });
    const content = div('order-options', [
      div('order-options-sizes', sizes, { role: 'radiogroup', 'aria-label': label('size') }),
      vrel.ele.new('label', [label('add_a_comment'), comment]),
    ]);
    const add = btn('button-green', vrel.helpers.getText(ADD), () => {
      if (dialog.is('[data-success]')) return; // a second tap, while the dialog leaves
      basket_object.order_comment = String(comment.val()).trim();
      basket_object.order_ingredients = content.find(':checked').val() ?? 'small';
      vrel.modal.close(dialog, true);
      next();
    });
    const title = locale(vrel.cache.get('articles', 'menu_name', articleId));
    showPrices(sizes);
    const dialog = vrel.modal.new(title, content, true, [add], '', { no_fullscreen: true, width: 480 });
    // A promotion may begin or end while the guest is choosing.
    const clock = setInterval(() => {
      if (!dialog.is('body > :not([data-success])')) clearInterval(clock);
      else if (isThere(articleId)) showPrices(sizes);
    }, 1000);
  }

  /** @param {JQuery[]} sizes */
  function showPrices(sizes) {
    const price = vrel.basket.calculate.getItemTotal('', '', true);
    for (const size of sizes) size.find('span').text(withCurrency(price + surchargeOf(size.find('input').val())));
  }

  /** @type {(size: string) => JQuery} */
  function choice(size) {
    const radio = $('<input type="radio" name="order-size">')
      .val(size)
      .prop('checked', size === 'small');
    return vrel.ele.new('label', [radio, $('<b>').text(label(`size_${size}`)), $('<span>')]);
  }

  kesto_register_article_step('mobile_article', 'order_ingredients', ask, ['default']);

  kesto_extend_item_price_calculator('order_ingredients', ({ id_menu, order_ingredients }) =>
    isThere(id_menu) ? surchargeOf(order_ingredients) : 0,
  );

  // A line shows the price of its article alone. Without this the total wouldn't add up for the guest.
  kesto_extend_template('mobile', 'basketItem', 'order_options', (line, { basketEntry }) => {
    const surcharge = surchargeOf(vrel.helpers.json.parse(basketEntry).order_ingredients);
    if (surcharge) {
      const text = `${label('size_large')} +${withCurrency(surcharge)}`;
      line.find('[data-designer="price_container"]').after($('<div class="order-options-chosen">').text(text));
    }
    return line;
  });
})();
