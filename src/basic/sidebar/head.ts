/**
 * Icon and name of the app, above the entries. Its logo would say the name a second time. While the guest visits another
 * app's view there is no record of either, but the page has kept them.
 */
export function drawHead(): void {
  const { qk_app_icon, qk_app_name: name } = whitelabel.connect ?? {};
  const icon = name ? qk_app_icon : $('link[rel="icon"]').attr('href');
  const head = $('#menu #header_logo').empty();
  if (icon) head.append(vrel.ele.img(icon));
  $('<strong>')
    .text(name || document.title)
    .appendTo(head);
}
