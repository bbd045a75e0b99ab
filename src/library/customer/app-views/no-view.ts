import { getUrlParameter } from '../../../pure/url-parameter';

/** What an app shows while its owner has no view online. */
export function showNoView(): void {
  const { ele } = vrel;
  vrel.plugins.swiper.delete_all(true); // what was online has gone with its view
  if (Number(whitelabel.connect?.type) === 2) {
    const text = ele.div('scan-qr opacity-40 text-center fw-600', label('no_active_view'));
    container.empty().append(text.css('margin-top', 150));
    return;
  }
  const logo = ele.img(vrel.play.methods.headers._all.getLogo()).css({ maxWidth: 250, margin: '0 auto' });
  container.empty().append(ele.div('block w-100 text-center animated fadeIn', logo).css('margin-top', 150));
  if (isDeviceApp || getUrlParameter('websimulator') === undefined) return;
  const icon = ele.icon('kesto-icon kesto-icon-bolt button-hot kesto-icon-big');
  container.append(ele.div('kesto-block text-center', `<br><br>${icon}<br><br>${label('putonline_hint')}`));
}
