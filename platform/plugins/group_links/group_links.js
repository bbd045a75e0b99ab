// The buttons on the group's start page open its member apps.
window.$KESTO_REGISTER_BUTTON_FUNCTION = window.$KESTO_REGISTER_BUTTON_FUNCTION || {};
for (const uid of ['hkDemo01', 'mbDemo02'])
  window.$KESTO_REGISTER_BUTTON_FUNCTION[`open_${uid}`] = () => vrel.whitelabel.loadSubApp(uid);
