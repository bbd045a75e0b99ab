import { getUrlParameter } from '../../../pure/url-parameter';
import { play } from '../../content/play';
import { active } from '../../core/active';
import { keepOpenMember } from '../../core/trip';
import { div } from '../../ui/elements/element';
import { icon } from '../../ui/elements/icon';
import { img } from '../../ui/elements/img';
import { swiper } from '../../ui/pages';

/** What an app shows while its owner has no view online. */
export function showNoView(): void {
  keepOpenMember();
  swiper.delete_all(true, { 'data-hotel': active.hotel() }); // what was online has gone with its view
  if (Number(whitelabel.connect?.type) === 2) {
    const text = div('scan-qr opacity-40 text-center fw-600', label('no_active_view'));
    container.empty().append(text.css('margin-top', 150));
    return;
  }
  const logo = img(play.methods.headers._all.getLogo()).css({ maxWidth: 250, margin: '0 auto' });
  container.empty().append(div('block w-100 text-center animated fadeIn', logo).css('margin-top', 150));
  if (isDeviceApp || getUrlParameter('websimulator') === undefined) return;
  const bolt = icon('kesto-icon kesto-icon-bolt button-hot kesto-icon-big');
  container.append(div('kesto-block text-center', `<br><br>${bolt}<br><br>${label('putonline_hint')}`));
}
