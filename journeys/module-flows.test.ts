import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { accountOn, TOM } from './support/customers';
import { openSampler, openTools } from './support/module-pages';

// Between them, these play every type of flow by its button.

test('flows change records, and the rows on the screen follow', async () => {
  const { page, play, press, dialog, answer, stored, failures } = await openSampler('staff');
  const boats = page.locator('[data-id="boats"] > [data-datasource-row]');
  const boat = (name: string) => boats.filter({ hasText: name });
  const shown = async (name: string) => (await boat(name).locator('[data-id$="-val"]').allInnerTexts()).join().trim();
  const toast = (words: string) => page.locator('.kesto-toaster').getByText(words).waitFor();
  const name = dialog('I have checked the boat').getByRole('textbox', { name: 'Boat' });

  const types = await page.evaluate(() => Object.keys(vrel.custom_modules.workflows.workflows));
  const views = await page.evaluate(() => JSON.stringify(vrel.custom_modules.loaded_modules[6].views));
  expect([types.length, types.filter((type) => !views.includes(`"play-${type}"`))]).toEqual([46, []]);

  await play('edit', boat('Luna'));
  await answer('Luna is hired out');
  await play('updateLocalDatasource', boat('Luna'));
  await expect.poll(() => shown('Luna')).toBe('Luna,Hired out,8,17:00');
  expect([await shown('Albatros'), await stored(6, 'trips')]).toEqual(['Albatros,Free,12,', ['12', '7']]);
  await play('query');
  await answer('Free boats: 1');
  await play('updateOtherRecord');
  await expect.poll(() => shown('Luna')).toBe('Luna,Free,8,');
  await play('queryGenerator');
  await answer('Free boats: 2');

  await play('delete_dom_row', boat('Luna'));
  await boat('Luna').waitFor({ state: 'detached' });
  await play('reloadDatasource');
  await expect.poll(() => shown('Luna')).toBe('Luna,Free,7,');

  await play('editForm', boat('Luna'));
  await press('Number');
  await toast('# 2');
  await name.fill('Stella');
  const [save] = await Promise.all([page.waitForRequest('**/Content/Set*'), press('Save')]);
  await toast('The boat is saved');
  await boat('Stella').waitFor();
  expect(save.postDataJSON().v).not.toContain('checked');

  await play('form');
  await name.fill('Orca');
  await press('Create');
  await toast('The boat is in the harbour');
  await expect.poll(() => shown('Orca')).toBe('Orca,Free,0,');
  await play('queryToForm');
  expect(await name.inputValue()).toBe('Pedalo');
  await name.fill('Swan');
  await press('Save');
  await boat('Swan').waitFor();
  await play('insert');
  await boat('Kanu').waitFor();
  await play('loopInsert');
  await boat('Kajak').waitFor();
  await play('delete', boat('Orca'));
  await answer('Are you sure', 'Yes');
  await expect.poll(() => boats.count()).toBe(5);

  // Whoever has a view drawn anew stays where they are.
  const again = page.locator('[data-id="play-reloadView"]');
  await again.scrollIntoViewIfNeeded();
  const before = await again.boundingBox();
  await again.evaluate((element) => element.setAttribute('data-old', ''));
  await again.click();
  await page.locator('[data-id="play-reloadView"]:not([data-old])').waitFor();
  await expect.poll(() => boats.count()).toBe(5);
  await expect.poll(() => again.boundingBox()).toEqual(before);
  expect([await stored(6, 'name'), failures]).toEqual([['Albatros', 'Stella', 'Swan', 'Kanu', 'Kajak'], []]);
});

test('flows talk to a guest, and steer by the answer', async () => {
  const { page, servers, play, press, dialog, answer, failures } = await openSampler('guest');
  const waiting = page.locator('[vrel-modal-please-wait-loader]');

  await play('popup');
  await press('Understood', dialog('until 16:00'));
  await answer('Thank you');
  await play('are_you_sure');
  await answer('Cast off?', 'Cancel');
  await answer('Cancelled');
  await play('button_modal');
  await press('A day');
  await answer('That is CHF 90');
  await play('openMenu');
  await page.getByText('South pier').click();
  await answer('Turn right');

  await play('is_current_view');
  await answer('It is');
  await play('modal_with_view');
  await play('close_last_modal');
  await dialog('Life jacket').waitFor({ state: 'detached' });
  await play('modal_with_view');
  await play('triggerSuccess');
  await answer('Safe journey');
  await play('is_current_view');
  await answer('Another was opened since');

  await play('pleaseWait');
  await waiting.waitFor();
  await waiting.waitFor({ state: 'detached' });
  await servers.post('__fault', { path: 'api/v4/custom_modules/WorkflowGateway', delay: 500 });
  await play('pleaseWaitStop');
  await answer('Free boats: 2');
  await waiting.waitFor({ state: 'detached' });

  for (const [type, words] of [
    ['uriCompare', 'It is not pier 7'],
    ['uriMapping', 'Pier 7'],
    ['uriCompare', 'It is pier 7'],
    ['QrCodeDataReader', 'Seat 12'],
    ['delay', 'Time is up'],
    ['otherFlow', 'Jumped'],
    ['isLoggedIn', 'Please sign in first'],
    ['profileInformation', 'Please sign in first'],
  ]) {
    await play(type);
    await answer(words);
  }
  await play('otherWorkflow');
  await dialog('Spa booking').locator('.vrelModal-button-close').click();

  const account = accountOn(page);
  await play('loginButton');
  await account.close();
  await answer('Cancelled');
  await play('loginButton');
  await account.submit(TOM);
  await answer('Welcome aboard');
  await play('isLoggedIn');
  await answer('You are signed in');
  await play('profileInformation');
  await page.getByRole('textbox', { name: 'City' }).fill('Bath');
  await press('Save');
  await answer('Your profile is complete');
  expect(failures).toEqual([]);
});

test('flows lead elsewhere, and Back shows the view before without turning the page', async () => {
  const { page, play, enter, failures } = await openSampler('guest');
  const pageNumber = () => page.evaluate(() => mySwiper?.activeIndex);
  const heading = page.locator('[data-id="records-heading"]');

  await play('loadView');
  await page.getByText('Your boat lies at pier 4').waitFor();
  await page.goBack();
  await heading.waitFor();
  await page.goBack();
  await page.getByText('Workflow sampler').waitFor();
  await page.goForward();
  await heading.evaluate((element) => element.replaceChildren('Drawn before'));
  expect(await pageNumber()).toBe(2);
  await play('reloadView');
  await heading.getByText('Boats').waitFor();

  const [picture] = await Promise.all([page.context().waitForEvent('page'), play('openLink')]);
  await picture.waitForURL('**/boat.svg');
  await picture.close();
  await page.evaluate('window.open = (address) => { window.dialled = address }');
  await play('call');
  expect(await page.evaluate('dialled')).toBe('tel:+41445550100');

  await play('mobile_swiper');
  await page.locator('.swiper-slide-active').getByText('Your boat lies at pier 5').waitFor();
  expect(await pageNumber()).toBe(3);
  await play('deleteSwiperSlide');
  await expect.poll(pageNumber).toBe(2);
  await page.getByText('pier 5').waitFor({ state: 'detached' });
  await enter();
  await play('openPage');
  await page.locator('.swiper-slide-active [data-designer=title]').getByText('Drinks').waitFor();
  await heading.waitFor({ state: 'detached' });

  await openTools(page);
  await page.getByText('Workflow sampler').click();
  await play('changeLanguage');
  await page.getByText('German').click();
  await heading.getByText('Boote').waitFor();
  await page.locator('.kesto-element-headers').getByText('Zurück').waitFor();
  await play('errorPage');
  await page.locator('.kesto-module-error').getByText('Der Hafen ist geschlossen').waitFor();
  expect(failures).toEqual([]);
});

test('flows make documents, a sheet, a print and a mail', async () => {
  const { page, servers, play, press, answer, sign, documentOf, failures } = await openSampler('staff');

  expect(await documentOf(() => play('generate_pdf'))).toContain('CHF 20');
  await Promise.all([
    page.context().waitForEvent('request', (one) => one.url().includes('document.html')),
    answer('The document is ready', 'Open'),
  ]);

  await play('pdf_with_signature');
  await press('Decline');
  await answer('Are you sure', 'Yes');
  await answer('Cancelled');
  await play('pdf_of_view');
  expect(await documentOf(sign)).toMatch(/Albatros[\s\S]*<img src="data:image\/png/);
  await answer('The document is ready', 'Cancel');

  const [sheet] = await Promise.all([page.waitForEvent('download'), play('view_to_excel')]);
  expect(sheet.suggestedFilename()).toMatch(/^export_\d\d\.\d\d\.\d{4} \d\d.\d\d\.xlsx$/);
  expect(await readFile(await sheet.path(), 'latin1')).toMatch(/^PK/);
  const [print] = await Promise.all([page.waitForEvent('popup'), play('print')]);
  await print.getByText('Albatros').waitFor();
  const displayOf = (name: string) =>
    print
      .locator(name)
      .first()
      .evaluate((it) => getComputedStyle(it).display);
  expect([await displayOf('.sampler-buttons'), await displayOf('.sampler-button')]).toEqual(['grid', 'flex']);
  await print.close();

  await play('email');
  await page.getByRole('textbox', { name: 'Enter an email address' }).fill('ann@example.com');
  await press(/^Send$/);
  await page.locator('.kesto-toaster').getByText('Sent', { exact: true }).waitFor();
  expect([(await servers.get('__mails')).body, failures]).toMatchObject([[{ to: 'ann@example.com' }], []]);
});
