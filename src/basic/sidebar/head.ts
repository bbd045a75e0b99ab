/** Logo and name of the business, above the entries. */
export function drawHead(): void {
  const head = $('#menu #header_logo').empty();
  vrel.try(() => {
    const logo = vrel.ele.img(vrel.play.methods.headers._all.getLogo());
    head.append(logo.on('error', () => logo.remove()));
  });
  $('<strong>')
    .text(whitelabel.connect?.qk_app_name || document.title)
    .appendTo(head);
}
