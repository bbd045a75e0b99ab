import { play } from '../../../library/content/play';
import { dialogWish } from '../../../library/core/dialog-wish';
import { HOSTS } from '../../../pure/deployment';
import { isPresent } from '../../../pure/url-parameter';
import { isEmbedded } from '../orders/embedded';
import { stationOptions } from './permissions';

/** Empties the page, and gives it the marks by which style sheets know a station. */
export function preparePage(): void {
  $('#content').addClass('station').removeClass('with-top-bar').attr('role', 'main').empty();
  $('div#main').removeClass('gradient-bg');
  $('.social-header').remove();
  $(document.body)
    .addClass('STATION-V2 station-enabled')
    .attr({ 'station-enabled': 'true', 'data-platform': 'station', 'data-station-view': stationOptions().view });
  vrel.platforms.station.container = $('#main > div.main.station');
  play.styles();
  if (isDeviceApp) vrel.try(letTurn);
  else fitBrowser();
}

/** Takes the blocks away and shows the header, for whatever opens next. */
export function clean(): void {
  dialogWish.drop();
  $('#kesto-header').removeClass('kesto-header-hide');
  const { container } = vrel.platforms.station;
  container.removeClass('with-top-bar').find('div.dashboard-element, div.dashboard-grid').remove();
}

/** Guests hold their phones upright; a tablet in a kitchen stands either way. */
function letTurn(): void {
  if (document.body.dataset.unlocked === '1') return;
  screen.orientation.unlock();
  document.body.dataset.unlocked = '1';
}

function fitBrowser(): void {
  // A finger that rests on the screen would open the browser's menu.
  if (location.host !== HOSTS.developerWeb)
    $(document)
      .off('contextmenu.station')
      .on('contextmenu.station', (event) => event.preventDefault());
  const isComputer = /Windows|Macintosh/.test(navigator.userAgent);
  if (isComputer && !isEmbedded() && !isPresent('no-banner')) kesto_show_fullscreen_message();
}
