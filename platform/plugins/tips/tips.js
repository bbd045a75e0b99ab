// Lets a guest add a tip to the basket. A second tap takes it back.
(() => {
  const AMOUNTS = [2, 4, 6];

  kesto_extend_basket_popup('tips', (area, redisplay) => {
    const { meta } = vrel.basket;
    const buttons = AMOUNTS.map((amount) => {
      const isChosen = Number(meta.get('tip')) === amount;
      const choose = () => {
        if (isChosen) meta.remove('tip');
        else meta.set('tip', amount);
        redisplay();
        $(`.tips [data-tip="${amount}"]`).get(0)?.focus({ preventScroll: true });
      };
      return vrel.ele.btn('', format.price(amount), choose, { 'data-tip': amount, 'aria-pressed': isChosen });
    });
    const title = label('tip_add');
    const amounts = vrel.ele.div('tips-amounts', buttons);
    area.append(vrel.ele.div('tips', [vrel.ele.new('span', title), amounts], { role: 'group', 'aria-label': title }));
  });

  kesto_extend_basket_meta_price_calculator('tip', (tip) => tip);

  const title = { en: 'Tips', de: 'Trinkgeld', es: 'Propinas', fr: 'Pourboires', it: 'Mance' };
  const explain = () =>
    vrel.popup.classic(vrel.helpers.getText(title), label('tip_text'), false, [vrel.ele.btn('info', label('close'))]);
  // In the colour of the header's other icons, not in that of the basket's counter.
  kesto_extend_bottom_top_profile('tips', 'ion-heart', title, false, true, '', explain, {
    customColor: 'currentColor',
  });
})();
