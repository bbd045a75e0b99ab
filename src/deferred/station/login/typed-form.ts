import { getSetting } from '../../../library/apps/settings';
import { isWhiteLabelApp } from '../../../library/core/running-app';
import { storage } from '../../../library/core/storage';
import { storedSession } from '../../../library/core/stored-session';
import { runRoute } from '../../../library/lifecycle/start/route';
import { icons } from '../../../library/ui/icons/icons';
import { modal } from '../../../library/ui/modal';
import { isClosed } from '../../../library/ui/modal/stack';
import { APP_BUILDER_DOMAIN } from '../../../pure/deployment';
import { isOn } from '../../../pure/flag';
import { forgetLoginAddress, LOGIN_LINK } from '../../../pure/login-address';
import { isAsked, isPresent, textParameter } from '../../../pure/url-parameter';
import type { Columns, Values } from '../../forms/definition';
import { newForm } from '../../forms/new-form';
import type { Setting } from './dialog';
import { isLoginLinked } from './other-app';
import { type LoginFailure, tellLoginFailure } from './tokens';

/** The form with app key, room, name and password. It runs the logins that the page's address orders too. */
export function openTypedForm(setting: Setting, allowClose: boolean): void {
  const earlier = storedSession();
  let logins = 0;
  // After the stay the link opens no room any more. The menu lies behind a start without it.
  const isRoomLink = isPresent('lac') && textParameter('r') !== 'station' && !app.init.finished;
  const toMenu = (): void => {
    forgetLoginAddress();
    location.reload();
  };
  let dialog = show();
  logInByAddress();

  function show(): JQuery {
    const { columns, values } = fieldsFor(setting.host);
    const form = newForm({
      title: ' ',
      columns,
      values,
      onSaved: () => logIn(),
      title_no_shadow: true,
      corporate_design: !!setting.host,
      cancel: allowClose || isRoomLink,
      onCancel: isRoomLink ? toMenu : setting.onCancel,
      no_cancel_button: true,
      force_fullscreen: !allowClose,
      container_no_padding: true,
    });
    form.recreate_create_btn('button-success', icons.arrowright, label('signIn'));
    form.container.find('.vrel-form-label').addClass('displayNone');
    form.container.find('[name=name]').attr({ autocomplete: 'username', autocapitalize: 'none' });
    form.container.find('[name=password]').attr('autocomplete', 'current-password');
    form.container.on('keydown', ({ key }) => void (key === 'Enter' && form.btns[0].trigger('click')));
    form.show();
    return setting.dress(form.popup as JQuery);
  }

  /** An address may order several logins. Each takes what stands in the form at its turn. */
  function logInByAddress(): void {
    const isLink = Object.values(LOGIN_LINK).every(isPresent);
    const isPreview = isLink && !isPresent('lac');
    if (isPreview) fillFromLink(dialog);
    if (isPreview || textParameter('darida')) {
      modal.helpers.hide(dialog);
      logIn();
    }
    if (isPresent('las')) logIn(textParameter('las'));
    if (isLink && isAsked('lac')) {
      fillFromLink(dialog);
      logIn();
    }
  }

  function logIn(code = ''): void {
    const number = ++logins;
    // One that a later login has overtaken has nothing to tell.
    const tell = (failure: LoginFailure): void => void (number === logins && failed(failure));
    vrel.app.backend_user_types.auth.getToken(code, '', '', '', '', null, tell);
  }

  function failed(failure: LoginFailure): void {
    const goesOn = isLoginLinked() && !!earlier && earlier === storedSession();
    // A refused access token would go out again with whatever is typed, and win over it; a password, with each request.
    // After any other failure the next reload tries again, but not at a station: it would ask its staff, who may be away.
    if (failure === 'refused' || (goesOn && storage.get('room') === 'station')) forgetLoginAddress();
    if (goesOn) {
      modal.closeAll();
      runRoute('auth_skip'); // a kitchen must not miss orders for a link that was no good
    } else if (!dialog[0].isConnected)
      dialog = refilled(show(), dialog); // a guest's has closed when the tokens came
    else if (!isClosed(dialog)) modal.helpers.show(dialog);
    tellLoginFailure(failure);
  }
}

/** What the app knows by itself is filled in, and hidden. */
function fieldsFor(host: string): { columns: Columns; values: Values } {
  const field = (placeholder: string, more: object) => ({
    type: 'text',
    label: '&nbsp;',
    new: true,
    min_height: '0px',
    formWidth: '100%',
    placeholder: label(placeholder),
    ...more,
  });
  const isBusiness = isWhiteLabelApp();
  const hasOnlyStaff = isBusiness && isOn(getSetting('qk_app_type'));
  const isForStaff = hasOnlyStaff || isStaffAddress();
  const appKey = isBusiness && isOn(getSetting('qk_hotelgroup')) ? '' : host.split('.')[0];
  return {
    columns: {
      hotel: field(isForStaff ? 'App-ID' : 'hotel', { validate: 'one_char', classes: appKey && 'displayNone' }),
      room: field('room_no', { input_icon: 'kesto-icon kesto-icon-bed', classes: isForStaff && 'displayNone' }),
      name: field('your_name', { input_icon: 'kesto-icon kesto-icon-font' }),
      password: field('your_password', { type: 'password', input_icon: 'kesto-icon kesto-icon-password' }),
    },
    values: { hotel: appKey, room: isForStaff ? 'station' : '' },
  };
}

function isStaffAddress(): boolean {
  const { hostname, href } = location;
  return !isDeviceApp && (hostname.endsWith(APP_BUILDER_DOMAIN) || isPresent('station') || href.includes('/station'));
}

function fillFromLink(dialog: JQuery): void {
  for (const [field, parameter] of Object.entries(LOGIN_LINK))
    input(dialog, field).val(textParameter(parameter)).trigger('keyup');
}

function refilled(dialog: JQuery, earlier: JQuery): JQuery {
  for (const field of Object.keys(LOGIN_LINK)) input(dialog, field).val(input(earlier, field).val() ?? '');
  return dialog;
}

const input = (dialog: JQuery, field: string): JQuery => dialog.find(`input[name="${field}"]`);
