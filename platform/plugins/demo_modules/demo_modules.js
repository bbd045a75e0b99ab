// The ways into the business's own modules: guests have buttons for the spa and the lost property, the station has pages.
{
  window.$KESTO_ELEMENT_TYPES = { articles: { articles: { buyable: true }, articles_quick: { buyable: false } } };
  window.$KESTO_REGISTER_QF_HTMLGENERATOR_MODULEID_GETTER = ['dataSources', 'systemTables', 'querySources'];

  /** A booking on one line: what and who, the price, the button, and an arrow. No start waits for a sheet of its own. */
  const BOOKINGS = `
    .demo-spa .htmlgen-scan { padding: 0 !important }
    .demo-spa [data-designer="hello"] { color: var(--soft) }
    .demo-spa [data-datasource-row] {
      display: grid; grid-template-columns: minmax(0, 1fr) auto minmax(116px, auto) 12px; gap: 0 var(--space-6);
      align-items: center; padding: var(--space-4) var(--space-2) var(--space-4) 0; border-bottom: 1px solid var(--line);
    }
    .demo-spa [data-datasource-row]:has(+ :not([data-datasource-row])), .demo-spa [data-datasource-row]:last-child { border: 0 }
    .demo-spa [data-datasource-row]::after {
      grid-area: 1 / -2 / 3; width: 10px; height: 10px; border: solid var(--soft); border-width: 2px 2px 0 0;
      content: ""; transform: rotate(45deg);
    }
    .demo-spa [data-designer="c1v"] { font-size: var(--type-large); font-weight: var(--weight-title); line-height: 1.15 }
    .demo-spa [data-designer="c2"] { grid-area: 2 / 1 }
    .demo-spa [data-designer="c3"] { grid-area: 1 / 2 / 3; font-size: var(--type-name); font-weight: var(--weight-title) }
    .demo-spa [data-designer="finish"] { grid-area: 1 / 3 / 3 }
    .demo-spa [data-designer="none"] { padding: var(--space-7) 0; color: var(--soft); text-align: center }
    @media (max-width: 36em) {
      .demo-spa [data-datasource-row] { grid-template-columns: minmax(0, 1fr) auto 12px; column-gap: var(--space-3) }
      .demo-spa [data-datasource-row]::after { grid-row: 1 / 4 }
      .demo-spa [data-designer="c3"] { grid-area: 3 / 1 }
      .demo-spa [data-designer="finish"] { grid-area: 1 / 2 / 4; padding: 0 var(--space-3) }
    }
    @media (max-width: 18em) {
      .demo-spa [data-designer="finish"] { grid-area: 4 / 1; justify-self: start; margin-top: var(--space-2) }
    }`;

  window.$KESTO_REGISTER_BUTTON_FUNCTION ??= {};
  window.$KESTO_REGISTER_BUTTON_FUNCTION.open_spa = () => {
    const { views, helpers } = vrel.custom_modules;
    const content = vrel.ele.div('demo-spa');
    const dialog = vrel.modal.new(label('spa'), content, true, [], null, { width: 800, no_cancel_button: true });
    const name = vrel.firebase.auth.user_data.profile.displayName;
    const drawn = () => dialog.find('.vrelModal-header-title').text(helpers.getViewTitle('3', '20'));
    vrel.css.new(BOOKINGS, 'demo-spa');
    views.init('3', '20', null, content, false, '', drawn, true, false, { parameters: { name } });
  };

  window.$KESTO_REGISTER_BUTTON_FUNCTION.open_lost_property = () => {
    const content = vrel.ele.div();
    vrel.modal.new(label('spa'), content, true, [], null, { width: 800, no_cancel_button: true }); // the view has its own name
    vrel.custom_modules.views.init('7', '71', null, content);
  };

  /** In an element of its own: when the module is slow to come, the block may show something else by then. */
  const page = (/** @type {string} */ icon, /** @type {string} */ moduleId, /** @type {string} */ viewId) => ({
    dashboard: true,
    customInit: true,
    icon,
    /** @param {JQuery} block */
    init: (block) =>
      vrel.custom_modules.views.init(
        moduleId,
        viewId,
        null,
        vrel.ele.div().appendTo(block.empty()),
        '',
        '',
        '',
        '',
        '',
        { parameters: { staff: 1 } },
      ),
    /** Guests book while staff look at the list. */
    getOrders() {
      for (const list of Object.values(vrel.qable.instances)) {
        const { frame, table, rows } = list;
        const isShown = frame[0].isConnected && frame.closest('.zurich-block').length;
        const isScrolled = () => table.container.scrollTop() || frame.closest('.zurich-block').scrollTop();
        const isFree = () => !isScrolled() && !table.getChecked().length && !rows().is('.is-unfolded');
        if (!navigator.onLine || !isShown) continue;
        if (list.renew) list.renew(isFree);
        else list.refresh(); // an installed app may still have its last library
      }
    },
  });
  Object.assign(vrel.platforms.station.modules, {
    spa: page('kesto-icon kesto-icon-spa', '3', '12'),
    tools: page('ion-wrench', '4', '400'),
  });
}
