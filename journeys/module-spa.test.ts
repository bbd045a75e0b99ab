import { expect, test } from 'vitest';
import { accountOn } from './support/customers';
import { openSampler } from './support/module-pages';
import { openStation } from './support/station';

test.each(['staff', 'guest'] as const)('%s work with the table of the spa', async (who) => {
  const { page, servers, play, press, dialog, answer, sign, stored, documentOf, failures } = await openSampler(who);
  const guest = 'Tom & <b>Eva</b> {x}';
  const change = { t: '_custom_module_3', i: 18, v: JSON.stringify([{ _custom_module_3_guest: guest }]) };
  await servers.post('api/Content/Set', change, await servers.logIn('desk'));
  if (who === 'staff') await page.locator('.station-head-btn').getByText('Spa').click();
  else await play('12');
  const row = (id: number) => page.locator(`.kesto-qable-row[data-id="${id}"]`);
  const pressInRow = async (id: number, name: string) => {
    await row(id).waitFor();
    // On a phone a tap unfolds the row.
    const button = row(id).getByText(name, { exact: true });
    if (!(await button.isVisible())) await row(id).locator('.kesto-qable-more').click();
    await button.click();
  };

  await pressInRow(18, 'Details');
  const details = dialog('Spa reception, floor 2');
  await details.waitFor();
  expect(await details.getByText(`Guest: ${guest}`).count()).toBe(who === 'staff' ? 1 : 0);
  /** A guest is refused. */
  const becomesDone = async (id: number) => {
    if (who === 'guest') await answer('You are not allowed to do this', 'Cancel');
    else await expect.poll(() => row(id).textContent()).not.toContain('Finish');
    expect(await row(id).textContent()).toContain(who === 'guest' ? 'Open' : 'Done');
  };
  await press('Done');
  await details.waitFor({ state: 'detached' });
  await becomesDone(18);

  const status = who === 'guest' ? 'open' : 'done';
  await pressInRow(17, 'Finish');
  await answer('Finish this booking?', 'Cancel');
  expect(await stored(3, 'status')).toEqual(['open', status, 'done']);
  await pressInRow(17, 'Finish');
  await answer('Finish this booking?', 'Yes');
  await becomesDone(17);
  expect(await stored(3, 'status')).toEqual([status, status, 'done']);

  // Neither a refusal nor a failure costs what was typed.
  await press('New booking');
  const form = dialog('Spa booking');
  await form.getByRole('textbox', { name: 'Treatment' }).fill(`Foot massage ${'x'.repeat(5000)}`);
  const refusal = { validation: false, validation_details: { 'text:We are fully booked': 1 } };
  await servers.post('__fault', { path: 'api/v4/Content/Set', body: refusal });
  await press('Create', form);
  await press('Close', dialog('We are fully booked'));
  await servers.post('__fault', { path: 'api/v4/Content/Set', status: 503, times: 2 });
  await press('Create', form);
  await press('Close', dialog('No connection'));
  expect(await stored(3, 'title')).toHaveLength(3);
  await press('Create', form);
  await row(20).getByText('Foot massage').waitFor();
  // What guests write pushes no booking out of sight.
  expect((await row(20).boundingBox())?.height).toBeLessThan(300);
  expect(await stored(3, 'title')).toHaveLength(4);

  await servers.post('__fault', { path: 'api/v4/custom_modules/WorkflowGateway', status: 503 });
  await press('Sign consent');
  await press('Close', dialog('No connection'));
  await page.locator('.kesto-module-signature').waitFor({ state: 'detached' });
  await press('Sign consent');
  const title = page.locator('.kesto-module-signature h1.t').first();
  expect(await title.evaluate((heading) => getComputedStyle(heading).color)).toBe('rgb(6, 121, 111)');
  expect(await documentOf(sign)).toMatch(/Consent<\/h1>.*<img src="data:image\/png;base64,.{200}/);
  await answer('The consent is stored');

  await press('Mail the list');
  await page.locator('.kesto-toaster').getByText('Sent', { exact: true }).waitFor();
  await page.locator('[vrel-modal-please-wait-loader]').waitFor({ state: 'detached' });
  expect([(await servers.get('__mails')).body.length, failures]).toEqual([1, []]);
});

test('a booking of a guest shows in the list of the staff, which keeps what they have ticked', async () => {
  const { page, servers, failures } = await openStation({ user: 'desk', query: '&no-banner=1' });
  await page.getByRole('button', { name: 'Spa', exact: true }).click();
  const row = (id: number) => page.locator(`.kesto-qable-row[data-id="${id}"]`);
  await row(17).getByRole('checkbox').click();
  await servers.post('api/Content/Set', { t: '_custom_module_3', v: '[{"_custom_module_3_title":"Foot massage"}]' });
  await page.getByRole('button', { name: 'Reload' }).click();
  await row(20).getByText('Foot massage').waitFor();
  expect([await row(17).getByRole('checkbox').isChecked(), failures]).toEqual([true, []]);
});

test('the other workflows of the spa have buttons in the sampler', async () => {
  const { page, play, press, dialog, answer, stored, documentOf, failures } = await openSampler('staff');
  const booking = (id: number) => page.locator(`[data-id="bookings"] > [data-id="${id}"]`);
  const rename = async (from: string, to: string) => {
    const title = dialog('Spa booking').getByRole('textbox', { name: 'Treatment' });
    expect(await title.inputValue()).toBe(from);
    await title.fill(to);
    await press('Save');
  };

  await play('49');
  await press('Cancel', dialog('Guest Mia Keller'));
  await play('54', booking(18));
  await rename('Sauna for two', 'Sauna for three');
  await booking(18).getByText('Sauna for three').waitFor();
  await play('52', booking(19));
  await answer('Are you sure', 'Yes');
  await booking(19).waitFor({ state: 'detached' });
  await play('55');
  await rename('Walk-in', 'Steam bath');
  await booking(19).getByText('Steam bath').waitFor();
  await play('51');
  await booking(20).waitFor();
  await play('53');
  await booking(17).getByText('Done').waitFor();
  expect(await stored(3, 'title')).toEqual(['Hot stone massage', 'Sauna for three', 'Steam bath', 'Walk-in']);

  expect(await documentOf(() => play('56'))).toContain('Spa prices');
  expect(await documentOf(() => play('57'))).toContain('Steam bath');
  await play('58');
  await page.getByText('Room Alpine').waitFor();
  await page.goBack();
  await Promise.all([page.waitForEvent('load'), play('50')]);
  expect([new URL(page.url()).search, failures]).toEqual(['', []]);
});

test('a closed module is refused, or asks for a login', async () => {
  const { page, play, walkIn, failures } = await openSampler('guest');
  const account = accountOn(page);
  await play('99');
  await page.locator('.kesto-module-error').getByText('Insufficient Permissions').waitFor();
  await page.goBack();

  await play('98');
  await Promise.all([page.waitForEvent('load'), account.close()]);
  await walkIn();
  await play('98');
  await account.submit();
  await page.getByText('Welcome back').waitFor();
  await account.dialog.waitFor({ state: 'detached' });
  expect([await page.getByText('Welcome back').isVisible(), failures]).toEqual([true, []]);
});
