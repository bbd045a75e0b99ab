/** Offers a station in a desktop browser the whole screen. */
export function kesto_show_fullscreen_message(): void {
  const page = document as Document & { webkitFullscreenElement?: Element };
  // Equal heights cover a browser that was put in full screen by its own key, which sets no
  // full-screen element.
  if (page.fullscreenElement || page.webkitFullscreenElement || innerHeight === screen.height) return;
  if ($('.full-screen-offer').length) return; // a station starts anew when it is synchronised

  const { ele, toast } = vrel;
  const start = ele.btn('button-white button-tab button-bigger', label('lets_go'), () => {
    toast.closeAll();
    // Browsers grant full screen only in answer to a user's action, so the request is made within
    // the click.
    kesto_enter_fullscreen();
  });
  const later = ele.btn('', label('later'), () => toast.closeAll());
  const question = $('<b>').html(label('station_start_fullscreen_q'));
  const offer = ele.div('full-screen-offer', [question, start, later]);
  toast.new(offer, 'kesto-icon kesto-icon-video', ' button-new-dark', undefined, 60000);
}

export function kesto_enter_fullscreen(): void {
  const root = document.documentElement as any;
  const request = root.requestFullscreen ?? root.webkitRequestFullscreen ?? root.msRequestFullscreen;
  // The method was taken off its element and needs it back as `this`. Browsers with none of the
  // three do nothing.
  request?.call(root);
}
