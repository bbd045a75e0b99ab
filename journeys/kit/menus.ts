const { btn } = vrel.ele;

/** The guest's menu needs the page that a start builds. */
export const menus = (): JQuery[] => {
  Object.assign(whitelabel, { connect: { qk_app_name: 'Harbour Kitchen' } });
  vrel.play = { methods: { headers: { _all: { getLogo: () => '/app/media/image/harbour.png' } } } } as any;
  $('#menu').insertBefore('.menu-trigger');
  $('#main').attr('id', 'slider');
  sidebar.set();
  return [btn('button-blue', "Guest's menu", sidebar.open)];
};
