import { beforeEach, describe, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import { servePage } from '../../../../journeys/support/unit/hosted-page';
import { REVIEW_ACCOUNTS } from '../../../pure/deployment';
import { BY_PASSWORD } from './authenticate';
import { textOfFailure } from './failure';

const { accounts, database } = await servePage();
const { auth } = vrel.firebase;
const MIRA = { email: 'mira@example.com', pass: 'secret' };
accounts.create({ uid: 'mira', email: MIRA.email + getDomain(), password: MIRA.pass });
fqdn = 'demo.vrelhaven.example';

const said = () => $('.popup-classic .content').text();
const signIn = (args = MIRA) =>
  new Promise<void>((done) => auth.signIn({ provider: BY_PASSWORD, args, hook: ['test', done] }));
const logOut = async () => {
  await new Promise<void>((done) => auth.logout(done));
  await expect.poll(() => auth.isRealUser()).toBe(false);
};
let calls: ReturnType<typeof fakeServers>;

beforeEach(() => {
  calls = fakeServers(() => [200, { uid: 'guest', token: 'token' }]);
  return async () => {
    vrel.modal.closeAll();
    await logOut();
    auth.user = null;
  };
});

test('the login check answers each caller once, and only a real sign-out empties the basket of a group', async () => {
  vi.stubGlobal('whitelabel', { connect: { type: 2 } });
  basket = { 5: {} };
  vrel.storage.set('migrationTask', '{"temporary_id":"stale","migrationKey":"k"}');
  const answers: string[] = [];
  for (const name of ['a', 'b'])
    auth.isLoggedIn(
      () => answers.push(`${name} yes`),
      () => answers.push(`${name} no`),
    );
  await expect.poll(() => auth.login_check_done).toBe(true);
  expect([basket, vrel.storage.get('migrationTask')]).toEqual([{ 5: {} }, '']);
  await signIn();
  await logOut();
  expect([answers, basket]).toEqual([['a no', 'b no'], {}]);
});

test('what moves a guest’s orders to their account outlives the start of another tab, but not the guest', async () => {
  await new Promise<void>((done) => auth.create_fake_user(done));
  vrel.storage.set('migrationTask', '{"temporary_id":"guest","migrationKey":"k"}');
  auth.dropUnusedTask();
  expect(vrel.storage.get('migrationTask')).toContain('guest');
  await logOut();
  expect(vrel.storage.get('migrationTask')).toBe('');
});

test('a guest without an account can answer what a plug-in asks before the first order', async () => {
  const saved = vi.fn();
  vrel.play.methods.bars.profile.editData(['phoneNumber'], saved);
  $('[name="phoneNumber"]').val('0791234567').trigger('input').closest('form').trigger('submit');
  await expect.poll(() => saved.mock.calls.length).toBe(1);
  expect(database.read('temp_user_data/profiles/guest/data/phoneNumber')).toBe('0791234567');
});

test('a sign-out at a member of a group empties the basket too, though its record is no group’s', async () => {
  vi.stubGlobal('whitelabel', { connect: { type: 1, public: true } });
  await signIn();
  basket = { 5: {} };
  await logOut();
  expect(basket).toEqual({});
  vi.unstubAllGlobals();
});

test('the hook of an attempt that failed never runs; that of the dialog lasts until it closes', async () => {
  const [failed, cancelled, onCancel, waiting] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()];
  vrel.popup.please_socialize(cancelled, onCancel, '', true);
  vrel.modal.closeLast();
  expect([onCancel.mock.calls.length, auth.callbacks.loggedIn.after]).toEqual([1, undefined]);

  vrel.popup.please_socialize(waiting, onCancel, '', true);
  auth.signIn({ provider: BY_PASSWORD, args: { ...MIRA, pass: 'wrong' }, hook: ['showProfile', failed] });
  await expect.poll(said).toContain('password is invalid');
  $('[name=username]').val(MIRA.email);
  $('[name=password]').val(MIRA.pass).closest('form').trigger('submit');
  await expect.poll(() => waiting.mock.calls.length, { timeout: 5000 }).toBe(1);
  expect([failed, cancelled, onCancel].map(({ mock }) => mock.calls.length)).toEqual([0, 0, 1]);
  expect($('.vrelModal')).toHaveLength(0);
});

test('the page that a plug-in has placed leads back in after a logout', async () => {
  global_settings = {};
  await signIn();
  const page = $(vrel.play.methods.bars.profile.click_profile('', true) ?? []).appendTo(document.body);
  page.find('[nav=settings]')[0].click();
  $('.vrelModal [nav=logout]')[0].click();
  $('.popup-classic .btns').children().last().trigger('click');
  await expect.poll(() => page.find('[name=password]').length).toBe(1);
  expect($('.vrelModal[aria-hidden="false"]')).toHaveLength(0);
  page.find('[name=username]').val(MIRA.email);
  page.find('[name=password]').val(MIRA.pass).closest('form').trigger('submit');
  await expect.poll(() => page.find('[nav=settings]').length).toBe(1);
  page.remove();
});

test('a name that is no address goes to the login of the staff', () => {
  const getToken = vi.spyOn(vrel.app.backend_user_types.auth, 'getToken').mockImplementation(() => {});
  vrel.play.methods.bars.profile.click_profile();
  $('[name=username]').val('kitchen');
  $('[name=password]').val('soup').closest('form').trigger('submit');
  expect(getToken).toHaveBeenCalledWith('', 'demo', 'kitchen', 'soup', 'station');
});

REVIEW_ACCOUNTS.push({ email: 'review@example.com', password: 'secret', profile: {} });

test.each([
  ['an unknown address stays unknown', 'new@example.com', true, 'does not exist'],
  ['unless its account may be made, here with the blank that phones add', 'New@example.com ', false, ''],
  ['or it is that of a reviewer', 'review@example.com', true, ''],
])('%s', async (_, email, dontCreateAccount, refusal) => {
  auth.authenticate(BY_PASSWORD, { email, pass: 'secret' }, '', '', false, dontCreateAccount);
  if (refusal) await expect.poll(said).toContain(refusal);
  else await expect.poll(() => auth.user?.email).toBe(email.trim().toLowerCase() + getDomain());
  expect(loader.isShown()).toBe(false);
});

test('a refused registration goes to its caller, an unknown provider to the customer', async () => {
  const refused = vi.fn();
  auth.authenticate(BY_PASSWORD, MIRA, '', refused, false, false, true);
  await expect.poll(() => refused.mock.lastCall?.[0].code).toBe('auth/email-already-in-use');
  expect(said()).toBe('');
  auth.authenticate('MadeUpAuthProvider');
  await expect.poll(said).toBe('Unknown error');
});

test('an account that is made after its dialog was closed still gets the typed name', async () => {
  const service = vrel.firebase.init().auth();
  const create = service.createUserWithEmailAndPassword.bind(service);
  vi.spyOn(service, 'createUserWithEmailAndPassword').mockImplementationOnce((email, password) => {
    queueMicrotask(() => vrel.modal.closeLast());
    return create(email, password);
  });
  global_settings = {};
  vrel.play.methods.bars.profile.click_profile('', false, '', '', 'register');
  $('[name=fullname]').val('Noa Frei');
  $('[name=email]').val('noa@example.com').closest('form').trigger('submit');
  $(':checkbox').prop('checked', true);
  $('[name=password]').val('secret').closest('form').trigger('submit');
  await expect.poll(() => auth.user_data.profile.displayName, { timeout: 5000 }).toBe('Noa Frei');
});

test('a registration whose answer was lost ends in the account that it has made', async () => {
  const args = { email: 'lea@example.com', pass: 'secret' };
  const service = vrel.firebase.init().auth();
  vi.spyOn(service, 'createUserWithEmailAndPassword').mockImplementationOnce(async (email, password) => {
    accounts.create({ email, password });
    throw { code: 'auth/network-request-failed' };
  });
  const made = vi.fn();
  auth.signIn({ provider: BY_PASSWORD, args, account: 'new', hook: ['test', made] });
  await expect.poll(() => made.mock.calls.length, { timeout: 5000 }).toBe(1);
  expect([auth.user?.email, said()]).toEqual([args.email + getDomain(), '']);
});

test.each([
  ['auth/invalid-credential', 'login_failed'],
  ['auth/too-many-requests', 'unknown_error'],
])('%s is told as %s', (code, key) => expect(textOfFailure({ code })).toBe(key));

test('of a guest’s tree only the records move, and what the account has stays', async () => {
  const tree = (uid: string) => `${uid === 'guest' ? 'temp_' : ''}user_data/orders/${uid}/apps/demo/0`;
  const basket = { 5: { abc: { id_menu: 503 } } };
  database.write(tree('mira'), { orders: { changed: 'own', 1: { 70: { 700: { id_order: 700 } } } } });
  database.write(tree('guest'), {
    basket,
    orders: { changed: 'x', id_order_group: 2, 1: { 2: { 1: { id_order: 1 } } } },
  });
  await new Promise<void>((done) => auth.create_fake_user(done));
  await expect.poll(() => auth.user_data.orders).toBeTruthy();
  await signIn();
  expect(database.read(tree('mira'))).toMatchObject({
    basket,
    orders: { changed: 'own', 1: { 2: { 1: { id_order: 1 } }, 70: { 700: { id_order: 700 } } } },
  });
  expect(calls.find(({ url }) => url.endsWith('Migrate'))?.fields).toMatchObject({
    uid: 'guest',
    mail: MIRA.email + getDomain(),
    key: database.read('temp_user_data/orders/guest/migration/key'),
  });
});

test('the orders of a guest who has ordered in another tab come along too', async () => {
  const order = 'apps/demo/0/orders/1/3/8';
  database.write(`temp_user_data/orders/other/${order}`, { id_order: 8 });
  auth.secrets.set('localUser.fb_temp2', 'other');
  auth.secrets.set('fbt.other', 'token');
  await signIn();
  expect(database.read(`user_data/orders/mira/${order}`)).toEqual({ id_order: 8 });
  expect(calls.find(({ url }) => url.endsWith('Migrate'))?.fields.uid).toBe('other');
});

test.each([
  ['in another tab', 'ana', new StorageEvent('storage', { key: 'localUser.fb_temp2', newValue: 'ana' })],
  ['on the page before Back', 'ben', new PageTransitionEvent('pageshow', { persisted: true })],
])('a guest who has ordered %s is known here too, with their orders', async (_, uid, event) => {
  auth.secrets.set('localUser.fb_temp2', uid);
  auth.secrets.set(`fbt.${uid}`, 'token');
  window.dispatchEvent(event);
  await expect.poll(() => [auth.user?.uid, auth.userDataLoaded]).toEqual([uid, true]);
});

test('a guest of an older build whose account is gone orders as a new one, but not for want of a line', async () => {
  const older = 'temporaryuser.a@old.example:::secret';
  auth.secrets.set('localUser.fb_temp', older);
  const service = vrel.firebase.init().auth();
  vi.spyOn(service, 'signInWithEmailAndPassword').mockRejectedValueOnce({ code: 'auth/network-request-failed' });
  const order = vi.fn();
  auth.create_fake_user(order);
  await expect.poll(said).toContain('try again');
  expect([auth.secrets.get('localUser.fb_temp'), loader.isShown()]).toEqual([older, false]);
  $('.popup-classic .btns .info').trigger('click');
  await expect.poll(() => order.mock.calls.length).toBe(1);
  expect([auth.user?.uid, said()]).toEqual(['guest', '']);
});

describe('a tab that has missed a sign-out', () => {
  const { profile } = vrel.play.methods.bars;
  const titles = () => $('.vrelModal-header-title').text();
  const openSettings = async () => {
    profile.click_profile();
    $('[nav=settings]')[0].click();
    await expect.poll(titles).toContain('Settings');
  };
  const tomComes = () => signIn({ email: 'tom@example.com', pass: 'secret' });
  accounts.create({ uid: 'tom', email: `tom@example.com${getDomain()}`, password: 'secret', displayName: 'Tom' });

  test('closes what the last customer had open', async () => {
    global_settings = {};
    await signIn();
    await openSettings();
    await tomComes();
    await expect.poll(titles).toBe('Tom');
  });

  test("deletes no account but that of whoever was asked, and sends nobody's rows in the next one's name", async () => {
    global_settings = { appflow_allow_delete_account: 1 };
    const rows = () => kesto_get_global_variable('GC-DATA');
    kesto_register_global_variable('GC-DATA', { 3: { DataSources: { id: 17 } } });
    await signIn();
    expect(rows()).toEqual({ 3: { DataSources: { id: 17 } } });
    await openSettings();
    $('.vrelModal [nav=logout]').last().trigger('click');
    await tomComes();
    $('.popup-classic .btns').children().last().trigger('click');
    await expect.poll(rows).toEqual({});
    expect(calls.filter(({ url }) => url.endsWith('AppUser/Delete'))).toEqual([]);
  });
});
