/** Icon and name of the app, above the entries. Its logo would say the name a second time. */
export function drawHead(): void {
  const { qk_app_icon: icon, qk_app_name: name } = whitelabel.connect ?? {};
  const head = $('#menu #header_logo').empty();
  if (icon) head.append(vrel.ele.img(icon));
  $('<strong>')
    .text(name || document.title)
    .appendTo(head);
}
