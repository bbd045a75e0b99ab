import { getText } from '../../../../library/core/get-text';
import { auth } from '../../../../library/identity/auth';
import { ask } from '../../../../library/server/ask';
import { div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { part } from '../../../../library/ui/elements/part';
import { isOn } from '../../../../pure/flag';
import { eachRegistered } from '../../../../pure/registry';
import { guarded } from '../../../../pure/run-all';
import type { CustomerProfile } from '../../../../types/customer';
import { BY_PASSWORD } from '../../sign-in/authenticate';
import type { LoginHook } from '../../sign-in/login-hook';
import { keepTyped } from '../../typed-profile';
import { updateProfile } from '../../update-profile';
import type { Account } from '../account';
import { askBeforeLoss } from '../ask-before-loss';
import { appLogo, form, pageLink, setBackground, submitButton } from '../parts';
import { appendProviders, mayOfferProviders } from '../social';
import { passwordStep } from './password-step';
import { personStep } from './person-step';

/** The account has opened again by then. */
const AFTER_REOPENING = 200;

/**
 * Who the customer is, then password and terms. Both steps stand in one form all the time: only so a password manager
 * learns which address the new password belongs to.
 */
export function registerPage(account: Account): void {
  const { container, dialog, pages } = account;
  const ownPage = eachRegistered('$KESTO_REGISTER_OWN_REGISTER_FORM', (page) => page).find(
    ({ condition }) => guarded(condition) === true,
  );
  const drawOwn = (): boolean => {
    if (!ownPage) return false;
    container.empty(); // it stands beside what the plug-in draws
    ownPage.fn(dialog ?? $(), container.parent());
    return true;
  };
  if (guarded(drawOwn)) return;

  const [person, password] = [personStep(), passwordStep()];
  const [title, text] = [part('h1', 'login_title', { tabindex: -1 }), part('div', 'login_custom_text')];
  const button = submitButton('', 'next-btn');
  const backLink = pageLink('register_back_btn', [icon('ion-chevron-left'), label('back')], () => showStep());
  const back = part('div', 'register_back_container', {}, backLink.addClass('goes-back'));
  const loginLink = pageLink('register_login_btn', label('have_an_account'), () =>
    pages.loginAction(true, pages.login),
  );
  const toLogin = part('div', 'register_login_container', {}, loginLink);
  const first = person.blocks.add(toLogin).addClass('kesto-register-part-1');
  const second = password.blocks.add(back).addClass('kesto-register-part-2');

  /** What the first step has handed on, while the second is shown. */
  let told: CustomerProfile | undefined;
  const showStep = (values?: CustomerProfile): void => {
    told = values;
    const words = told ? secondWords() : firstWords();
    first.toggleClass('displayNone', !!told);
    second.toggleClass('displayNone', !told);
    title.html(words.title);
    text.html(words.text);
    button.html(words.button);
    container.closest('.vrelModal-wrap').scrollTop(0);
    (told ? password.blocks.find('[name="password"]') : title).trigger('focus');
  };
  // An account that exists keeps the address and the password that it was made with.
  const signUp = registration(account, () =>
    container.find('[name="email"], [name="password"]').prop('readOnly', true),
  );
  const submit = (): void => {
    if (!told) person.read(showStep);
    else password.read((pass, params) => signUp({ ...told, PLAYER_ID: my_player_id, params }, pass));
  };

  const picture = global_settings.appflow_register_background_img;
  if (picture) setBackground(dialog, picture);
  container.empty().attr('data-designer', 'login_container').append(back, appLogo(), title, text);
  const steps = [person.blocks, password.blocks, div('kesto-register-next in-reach', button)];
  container.append(askBeforeLoss(form(steps, submit)).attr('novalidate', ''), toLogin);
  password.addPluginFields();
  if (mayOfferProviders()) appendProviders(container, account);
  showStep();
}

const firstWords = () => ({
  title:
    getText(globalThis.loginShowTitle) || kesto_get_custom_text(global_settings.appflow_register_title, 'register'),
  text: kesto_get_custom_text(global_settings.appflow_register_text, 'account_register_text'),
  button: label('next'),
});

const secondWords = () => ({
  title: label('your_password'),
  text: label('password_desc'),
  button: label('register') + icon('ion-android-arrow-forward'),
});

/** Returns what makes the account and saves its profile. When only the save has failed, the next call repeats only that. */
function registration(account: Account, onMade: () => void): (profile: CustomerProfile, pass: string) => void {
  let made: string | undefined;
  return (profile, pass) => {
    const { email = '' } = profile;
    const save = (): void => {
      made = auth.user?.uid;
      onMade();
      updateProfile(profile, true, () => account.finishSignIn(() => setTimeout(welcome, AFTER_REOPENING, email)));
    };
    globalThis.$DontAskCC = false;
    keepTyped(profile);
    const hook: LoginHook = ['FirstTimeRegistered', save];
    if (made && made === auth.user?.uid) save();
    else account.attempt({ provider: BY_PASSWORD, args: { email, pass }, account: 'new', hook });
  };
}

function welcome(email: string): void {
  eachRegistered('$KESTO_REGISTER_BOTTOM_BAR_AFTER_REGISTER_ACTION', (act) => act());
  if (isOn(global_settings.appflow_register_confirm_email))
    ask({ to: 'main', target: 'AppUser/SendConfirmationEmail', fields: { email: email + getDomain() }, retries: 3 });
}
