import { blockHeader } from '../../../library/content/block-header';
import { react } from '../../../library/core/react';
import { storage, store } from '../../../library/core/storage';
import { asButton } from '../../../library/ui/elements/as-button';
import { btn } from '../../../library/ui/elements/button';
import { alert } from '../../../library/ui/elements/display/alert';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { modal } from '../../../library/ui/modal';
import { escapeHtml } from '../../../pure/escape-html';
import { guarded } from '../../../pure/run-all';
import { currentView, frameHelpers } from './helpers';

/** Set while the page reloads for its missing view. */
export const RELOADED = 'platformNotExisting';

/** The header of the station's view: the usual one, the view's own, or both. */
export function drawHeader(): void {
  const view = currentView();
  if (!view) {
    missView();
    return;
  }
  storage.delete(RELOADED);
  if (!view.header || view.play_default_header === true) drawUsualHeader();
  guarded(() => view.header?.());
}

/** The plug-in that brings the view may have become known only with this login: one reload gives it its chance. */
function missView(): void {
  if (storage.get(RELOADED) !== '1' && remembersReload()) {
    loader.start();
    setTimeout(() => location.reload(), 1000);
    return;
  }
  const name = escapeHtml(frameHelpers.getCurrentView());
  const message = alert('alert-danger', `Sorry - the requested platform <b>${name}</b> is not existing`);
  modal.new('Platform not existing', message, false, [
    btn('button-blue', label('reload'), () => location.reload()),
    btn('button-red', label('logout'), () => login.logout()),
  ]);
}

/** A device that can't would reload for ever. */
function remembersReload(): boolean {
  try {
    store(RELOADED, 1);
    return true;
  } catch {
    return false;
  }
}

function drawUsualHeader(): void {
  const { station } = vrel.platforms;
  $('#kesto-header, .kesto-element-headers').remove();
  const header = blockHeader.new(station.container, true);
  header.addClass(`station-header kesto-header-${frameHelpers.getCurrentView()}`);
  header.find('i').addClass('f-30').css('margin-left', '');
  station.header = blockHeader.active_header = header;

  addProfile();
  addClock();
  addButton('kesto-icon kesto-icon-cogs', 'settings', () => station.forms.settings());
  addButton('kesto-icon kesto-icon-default', 'reload', () => vrel.station.rerender());
  react.react(header);
}

function addProfile(): void {
  const picture = newElement('img').attr({ src: `${globalThis.$basedir}media/image/noprofile3.png`, alt: '' });
  const block = blockHeader.new_block(3, picture, '', 'station-header-profile col-xs-none');
  block.find('.left-content').addClass('p-5');
  const greeting = block.find('.right-content').addClass('fellipsis p-10');
  asButton(block).on('click', () => frameHelpers.clickModule('dashboard'));
  react.on(block, () => greeting.html(`${label('welcome_back')}<br><b>${escapeHtml(username)}</b>`));
}

function addClock(): void {
  const [now, zone] = [div('fw-600'), div('kesto-header-subentry')];
  const block = blockHeader.new_block(2, icon('kesto-icon kesto-icon-watch f-30'), [now, zone], 'station-header-time');
  react.on(block, () => {
    now.text(new Date(time.timestamp.timezone() * 1000).toISOString().slice(11, 19));
    zone.text(timezone);
  });
}

function addButton(iconClasses: string, text: string, click: () => void): void {
  blockHeader.new_icon_text(1, iconClasses, label(text, null, true), 'fright', click);
}
