import { expect, test } from 'vitest';
import { idToken, startServers } from '../journeys/support/ask-servers';

const { get, post, signIn, beGuest, database, accounts, storage, host } = await startServers();

const MIRA = 'uMira7f3kQ2xLp9sVb4nT8w';
const SUFFIX = '.com.vrelhaven.demo';

test('a server token belongs to one customer', async () => {
  const mira = await signIn(MIRA);
  expect((await post('api/AppUser/Insert', {}, mira)).body).toEqual({});
  for (const headers of [{}, { ...mira, 'x-qk-uid': 'other' }, { ...mira, authorization: 'Bearer x' }])
    expect((await post('api/AppUser/Insert', {}, headers)).status).toBe(401);
  const exchange = (uid: string, token: string) => post('api/__TOKENIZER__/AppUser/Get', { uid, token });
  expect((await exchange(MIRA, idToken('other'))).status).toBe(401);
  expect((await exchange(MIRA, idToken(MIRA, 4e9))).body.result).toContain('issued in the future');
});

test('a profile takes over what it is given and keeps the rest', async () => {
  const mira = await signIn(MIRA);
  await post('api/AppUser/Update', { data: { city: 'Bern', allergies: '', $segments: { segment_id_4: 1 } } }, mira);
  expect(database.read(`user_data/profiles/${MIRA}/data`)).toMatchObject({
    displayName: 'Mira Keller',
    city: 'Bern',
    allergies: '',
    segments: { segment_id_3: 1, segment_id_4: '1' },
  });
  expect((await post('api/AppUser/Update', { data: 'x' }, mira)).status).toBe(400);
  const guest = await beGuest();
  await post('api/AppUser/Insert', {}, guest);
  expect(database.read(`temp_user_data/profiles/${guest['x-qk-uid']}/data/email`)).toMatch(
    /^temporaryuser\.x+@guests\.example$/,
  );
});

test('the orders of a temporary customer move to the new account, once and with the right key', async () => {
  const guest = await beGuest();
  const uid = guest['x-qk-uid'];
  const { id_order_group } = (await post('__order', { customer: uid, offer: 5, articles: [501] })).body;
  const tree = (root: string, customer: string) =>
    database.read(`${root}/orders/${customer}/apps/${host.replace('.', '_')}/0/orders`);
  expect(tree('temp_user_data', uid)).toMatchObject({ id_order_group, 5: { [id_order_group]: expect.anything() } });
  const key = 'k'.repeat(200);
  database.write(`temp_user_data/orders/${uid}/migration`, { key });
  const tom = await signIn('uTomB5d8hJ1wRq6yCe2mZ7g');
  const migrate = (fields: object) => post('api/AppUser/Migrate', { uid, key, ...fields }, tom);
  expect((await migrate({ key: 'x' })).status).toBe(403);
  expect((await migrate({ uid: '', key: '' })).status).toBe(403);
  expect((await migrate({})).body).toEqual({});
  expect((await migrate({})).body).toEqual({});
  expect(tree('user_data', tom['x-qk-uid'])).toMatchObject({ changed: expect.any(Number), id_order_group });
  expect(database.read(`temp_user_data/orders/${uid}/migration`)).toBeNull();
  expect((await post('api/AppUser/Verify', { pass: 'secret' }, guest)).body).toEqual({ error: false });
});

test('whoever guesses again and again must wait', async () => {
  const headers = { ...(await signIn(MIRA)), 'x-kesto-bp': 'a-b-c' };
  const guess = () => post('api/AppUser/Verify', { pass: 'x' }, headers);
  const started = Date.now();
  for (let tries = 0; tries < 3; tries++) await guess();
  expect(Date.now() - started).toBeLessThan(900);
  await guess();
  expect(Date.now() - started).toBeGreaterThan(990);
});

test('a deleted customer is gone', async () => {
  const eve = await signIn('uEveX9k2hQ7rLw4nS6tVb3p');
  expect((await post('api/AppUser/Verify', { pass: 'eve-demo' }, eve)).body).toEqual({ error: false });
  expect((await post('api/AppUser/Verify', { pass: 'x' }, eve)).body).toEqual({ error: true });
  await post('api/AppUser/Delete', {}, eve);
  expect((await post('api/AppUser/Verify', { pass: 'eve-demo' }, eve)).status).toBe(401);
  expect(accounts.find(eve['x-qk-uid'])).toBeUndefined();
  expect(database.read(`user_data/profiles/${eve['x-qk-uid']}`)).toBeNull();
});

test('passwords and addresses are changed with mailed codes, which work once', async () => {
  const email = `tom.baker@example.com${SUFFIX}`;
  const newest = async () => (await get('__mails')).body.at(-1);
  await post('api/v4/AppUser/ResetPassword', { email });
  const { code: oob, link, to } = await newest();
  expect([to, link]).toEqual(['tom.baker@example.com', `http://${host}/?oob=${oob}&email=tom.baker%40example.com`]);
  const setPassword = (fields: object) =>
    post('api/v4/AppUser/SetPassword', { email, pass: 'new-one', oob, ...fields });
  expect((await setPassword({ oob: 'x' })).status).toBe(403);
  expect((await setPassword({ pass: 'short' })).status).toBe(400);
  expect((await setPassword({ email: 'nobody@example.com' })).status).toBe(404);
  expect((await setPassword({})).body).toEqual({});
  expect((await setPassword({})).status).toBe(403);
  await post('api/v4/AppUser/SendConfirmationEmail', { email, profile_email: 'tom@example.org' });
  const confirmation = await newest();
  expect(confirmation.to).toBe('tom@example.org');
  await post('api/v4/AppUser/ConfirmEmail', { email, email_confirm: confirmation.code });
  expect(accounts.findByEmail(email)).toMatchObject({ password: 'new-one', emailVerified: true });
});

test('an Apple user gets an account of the app', async () => {
  const key = `.${Buffer.from(JSON.stringify({ sub: '001', email: 'ann@example.com' })).toString('base64url')}.`;
  const ask = (u: string) => post('api/kestoin/social_auth_apple/cloud/jwt', { key, u, m: 'com.vrelhaven.demo' });
  expect((await ask('001')).body).toEqual({ e: 'ann@example.com', p: expect.stringMatching(/^\w{20}$/) });
  expect((await ask('002')).body).toEqual({});
});

test.each([
  ['kesto-get?dom=demo&action=document&document=privacy_policy&lang=de', 'Datenschutzerklärung'],
  ['kesto-get?dom=demo&action=document&document=privacy_policy&lang=it', 'Informativa'],
  ['kesto-get?dom=demo&action=document&document=privacy_policy&lang=ja', 'Privacy policy'],
  ['download?app=bakery', 'id=com.vrelhaven.bakery'],
  ['kesto-font-server?font=Source%20Sans', 'font-family: "Source Sans"'],
  ['kesto-pdf-viewer?file=http%3A%2F%2Fx.localhost%2F%3C%2Fscript%3E.pdf', '"http://x.localhost/\\u003c/script>.pdf"'],
])('serves %s', async (path, text) => {
  expect(await get(path)).toMatchObject({ status: 200, body: expect.stringContaining(text) });
});

test('hands out stored pictures, and nothing else', async () => {
  const ask = (url: string) => get(`tktuq-cvqt-jdkjt?wlnqusj-cjzg-jziad-fyhxp&stream=0&url=${encodeURIComponent(url)}`);
  const picture = storage.put('uploads/a b.png', Buffer.from('picture'), 'image/png');
  expect(await ask(picture)).toMatchObject({ body: 'picture', headers: { 'content-type': 'image/png' } });
  const drawing = storage.put('uploads/x.svg', Buffer.from('<svg/>'), 'image/svg+xml');
  for (const other of [drawing, `${picture}x`, picture.replace('localhost', 'example.com'), 'x', ''])
    expect((await ask(other)).status).toBe(404);
});
