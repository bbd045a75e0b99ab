import { getLogo } from '../../../library/content/header/logo';
import { getText } from '../../../library/core/get-text';
import { btn } from '../../../library/ui/elements/button';
import { div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { img } from '../../../library/ui/elements/img';
import { icons } from '../../../library/ui/icons/icons';
import { type Modal, modal } from '../../../library/ui/modal';
import { readLoginLink } from '../../../pure/login-address';
import { tellOfCamera } from '../../codes/scanner';
import type { Setting } from './dialog';

/** How long each line of the check-in stays to be read, and the whole panel after the servers' yes. */
const READING = 1000;
const WELCOME = 5000;

/** The login of the installed app: the camera reads the link that the business has printed. */
export function openScanForm(setting: Setting): void {
  const start = (): void => vrel.plugins.scan((text) => text && checkIn(text, tryAgain), refused);
  const refused = (): void => tellOfCamera(btn('success', label('login_manually'), setting.typeInstead));
  const camera = div('login-camera', icon('ion-ios-camera-outline animated flipInY')).on('click', start);
  const colour = setting.host ? 'button-wl' : 'button-green';
  const button = btn(`${colour} button-bigger button-tab kesto-btn-fat`, label('scan_qr_code_now'), start);
  const dialog = modal.new(' ', div('text-center', [camera, button]), true, [], setting.onCancel, {
    title_no_shadow: true,
    show_social_bar: true,
    force_fullscreen: true,
    social_bar: true,
    no_cancel_button: true,
    corporate_design: !!setting.host,
  });
  dialog.attr('data-social-bar', 'checkin').find('.vrelModal-button-close').remove();
  setting.dress(dialog);

  /** A guest's dialogs close when the tokens come, which may yet fail to be verified. */
  function tryAgain(): void {
    if (!dialog[0].isConnected) openScanForm(setting);
  }
}

function checkIn(text: string, tryAgain: () => void): void {
  const { auth } = vrel.app.backend_user_types;
  const link = readLoginLink(text);
  let panel = openPanel();
  const say = (line: string, words: unknown): JQuery => panel.find(`.check-in-${line}`).text(String(words ?? ''));

  const failed = (failure: string): void => {
    if (!panel[0].isConnected) panel = openPanel();
    say('status', label(failure === 'refused' ? 'invalid_qrcode' : 'no_inet_text')).addClass('error-red');
    const retry = btn('button-wl kesto-btn-fat', `${icon(icons.arrowleft)} ${label('retry')}`, () => {
      panel.close();
      tryAgain();
    });
    panel.appendContent(retry);
  };
  const verified: Parameters<typeof auth.getToken>[5] = (reply) => {
    const note = reply.appData?.qk_currency_asterikstext;
    if (note) say('status', getText(note));
    say('name', reply.name);
    say('room', reply.room);
    setTimeout(() => auth.success(reply, false), READING);
    setTimeout(() => panel[0].isConnected && panel.close(), WELCOME);
  };

  if (!link) failed('refused');
  else setTimeout(() => auth.getToken('', link.hotel, link.name, link.password, link.room, verified, failed), READING);
}

function openPanel(): Modal {
  const content = div('text-center', [
    fqdn && img(getLogo()).addClass('check-in-logo'),
    div('check-in-name', label('welcome')),
    div('check-in-room'),
    div('check-in-status', label('hotel_bundle_checkin_in'), { role: 'status' }),
  ]);
  return modal.new('&nbsp;', content, false, [], null, { force_fullscreen: true }).addClass('login-popup');
}
