// The buttons among the group's articles that lead into its member apps.
window.$KESTO_REGISTER_BUTTON_FUNCTION ??= {};
for (const uid of ['hkDemo01', 'mbDemo02'])
  window.$KESTO_REGISTER_BUTTON_FUNCTION[`open_${uid}`] = () => vrel.whitelabel.loadSubApp(uid);
