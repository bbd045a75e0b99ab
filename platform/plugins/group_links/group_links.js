// What the owner of a group puts on its start page leads to the members.
(() => {
  const { helpers, steps } = vrel.platforms.groupapp;
  const isGroupShown = () => helpers.isGroupAppAndActive();

  // A button opens the member that its short description names, as in "open_hkDemo01".
  /** @type {(button: JQuery, args: any, article: any) => JQuery} */
  const linkButton = (button, _args, { menu_short_desc: name }) => {
    const [, uid] = /^open_(\w+)$/.exec(name) ?? [];
    window.$KESTO_REGISTER_BUTTON_FUNCTION ??= {};
    if (uid) window.$KESTO_REGISTER_BUTTON_FUNCTION[name] ??= () => vrel.whitelabel.loadSubApp(uid);
    return button;
  };
  kesto_extend_template('mobile', 'article', 'group_links', linkButton, '', isGroupShown);

  // A category that neither holds anything nor leads to another one stands for the list of all members. Folders in that
  // list have a source of their own.
  /** @type {(tile: JQuery, args: any, category: any) => JQuery} */
  const linkCategory = (tile, args, { id_category: id, category_opts: options }) => {
    const { getArticlesOfCategory, getAllCategoriesInCategory } = vrel.helpers.category;
    const held = getAllCategoriesInCategory(id, getArticlesOfCategory(id, []));
    const { is_link: isLink, is_link_category: target } = vrel.helpers.json.parse(options);
    const leadsOn = Number(isLink) === 1 && target;
    if (!held.length && !leadsOn && !args.dataSource) args.bind.element = () => new steps.init();
    return tile;
  };
  kesto_extend_template('mobile', 'category', 'group_links', linkCategory, '', isGroupShown);
})();
