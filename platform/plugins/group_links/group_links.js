// The buttons on the group's start page open its member apps.
window.$KESTO_REGISTER_BUTTON_FUNCTION = window.$KESTO_REGISTER_BUTTON_FUNCTION || {};
for (const uid of ['hkDemo01', 'mbDemo02'])
  window.$KESTO_REGISTER_BUTTON_FUNCTION[`open_${uid}`] = () => vrel.whitelabel.loadSubApp(uid);

// "More places" holds no articles: it stands for the list of all members.
kesto_extend_template('mobile', 'category', 'group_links', (tile, args, category) => {
  if (Number(category.id_category) === 951) args.bind.element = () => new vrel.platforms.groupapp.steps.init();
  return tile;
});
