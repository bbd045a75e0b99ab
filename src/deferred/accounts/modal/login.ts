import { getText } from '../../../library/core/get-text';
import { appId } from '../../../library/core/running-app';
import { part } from '../../../library/ui/elements/part';
import { REVIEW_ACCOUNTS } from '../../../pure/deployment';
import { isOn } from '../../../pure/flag';
import { leadToBeta } from '../../../pure/hidden-door';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { eachRegistered } from '../../../pure/registry';
import { BY_PASSWORD } from '../sign-in/authenticate';
import { updateProfile } from '../update-profile';
import type { Account } from './account';
import { appLogo, FOR_ADDRESS, field, form, pageLink, setBackground, setTitle, submitButton } from './parts';
import { markControlWrong } from './register/mark-wrong';
import { appendProviders, mayOfferProviders } from './social';

/** What somebody sees first who isn't signed in: the head of the login, and below it the way in. */
export function loginAction(account: Account, skipPlugins?: boolean | Unset, then?: (() => void) | Unset): void {
  const { container, dialog, pages, startPage } = account;
  dialog?.toggleClass('vrel-modal-full', !isMobileSize());
  setTitle(dialog, '');
  setBackground(dialog, global_settings.appflow_login_background_img);
  const title = kesto_get_custom_text(global_settings.appflow_login_title) || getText(globalThis.loginShowTitle);
  const text = kesto_get_custom_text(global_settings.appflow_login_text);
  container.empty().attr('data-designer', 'login_container');
  container.append(appLogo(), leadToBeta(part('h1', 'login_title', {}, title || label('account_login'))));
  if (text) container.append(part('div', 'login_custom_text', {}, text));

  const drawOwn = () =>
    eachRegistered('$KESTO_REGISTER_LOGIN_ACTION', (draw) => {
      draw(container, pages);
      return true;
    });
  if (skipPlugins !== true && drawOwn().length) return; // when all of them fail, ours is the only way in
  if (then) then();
  else {
    account.startPage = '';
    const asked = own<unknown>({ ...pages }, startPage || '');
    if (typeof asked === 'function') asked();
    else if (isOn(global_settings.appflow_focus_register)) pages.register();
    else pages.login();
  }
}

/** Address and password, and the ways on for those who lack one of them. */
export function loginPage(account: Account): void {
  const { container, pages } = account;
  const blocks = [
    field('username', 'text', 'kesto-icon-email', 'your_email', { ...FOR_ADDRESS, required: true }),
    field('password', 'password', 'kesto-icon-password', 'your_password', {
      autocomplete: 'current-password',
      required: true,
    }),
  ];
  const [name, password] = blocks.map((block) => block.find('input'));
  name.on('keydown', (event) => {
    if (event.key !== 'Enter') return;
    event.preventDefault();
    password.trigger('focus');
  });
  sayMissing(name, label('please_enter_your_email_address'));
  sayMissing(password, label('enter_password'));
  const submit = (): void => enter(account, String(name.val()), String(password.val()));

  const links = part('div', 'forget_password_container');
  if (!isOn(global_settings.appflow_disable_password_change))
    links.append(pageLink('forget_password', label('forgot_password?'), () => pages.forgot_password()));
  if (!isOn(global_settings.appflow_disable_register))
    links.append(pageLink('no_account', label('dont_have_an_account?'), () => pages.register()));

  container.append(form([...blocks, submitButton(label('signIn'), 'sign-in')], submit), links);
  if (mayOfferProviders()) appendProviders(container, account);
}

/** Browsers say it in a look of their own, and in their own language. */
function sayMissing(line: JQuery, text: string): void {
  line.on('invalid', (event) => {
    event.preventDefault();
    markControlWrong(line, text);
    line.closest('form').find(':invalid').first().trigger('focus');
  });
}

/** Staff come in by the same door, with a name that is no address. */
function enter(account: Account, name: string, pass: string): void {
  if (!name.includes('@')) {
    vrel.app.backend_user_types.auth.getToken('', appId().split('.')[2], name, pass, 'station');
    return;
  }
  const email = name.replace(/\s/g, '');
  const reviewer = REVIEW_ACCOUNTS.find((other) => other.email === email);
  const finish = (): void => account.finishSignIn();
  const showProfile = reviewer ? () => updateProfile(reviewer.profile, true, finish) : finish;
  account.attempt({
    provider: BY_PASSWORD,
    args: { email, pass },
    account: 'existing',
    hook: ['showProfile', showProfile],
  });
}
