// The entries that every guest expects in the bottom bar. The owner of the app may move or hide them.
kesto_extend_bottom_top_profile(
  'bottom_bar_home',
  'ion-home',
  { en: 'Home', de: 'Start', es: 'Inicio', fr: 'Accueil', it: 'Home' },
  false,
  false,
  '',
  () => vrel.plugins.swiper.home(),
  { defaultType: 'bottom_bar' },
);
kesto_register_on_first_content_shown('bars', () => vrel.play.methods.bars._all.setActive('bottom_bar_home'));
