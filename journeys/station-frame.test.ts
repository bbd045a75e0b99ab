import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openStation, stationRuns } from './support/station';

const [CUSTOMER, OFFER, ARTICLE] = ['uMira7f3kQ2xLp9sVb4nT8w', 5, 503];

const button = (page: Page, name: string) => page.getByRole('button', { name }).filter({ visible: true }).last();
const barButton = (page: Page, key: string) => page.locator(`.station-head-btn[data-key="${key}"]`);

async function chooseInMenu(page: Page, name: string): Promise<void> {
  await barButton(page, 'menu').click();
  await page.locator('#kesto-sidebar').getByText(name).click();
}

test('an order is counted while another module is open, also after a look at the languages, and that module comes back', async () => {
  const { page, servers, failures } = await openStation();
  const orders = barButton(page, 'requests');
  await page.locator('[data-key="requests"][data-real-amount]').waitFor();
  const waiting = Number(await orders.getAttribute('data-real-amount'));
  await barButton(page, 'finished').click();
  await chooseInMenu(page, 'Change language');
  await button(page, 'Cancel').click();
  // The first signal counts only when the station has heard the one before it.
  await page.evaluate(() =>
    vrel.firebase
      .init()
      .database()
      .ref(`station_sync/${getFqdn(true)}/3`)
      .once('value')
      .then(() => {}),
  );

  const pulses = () => orders.evaluate((button) => button.getAnimations({ subtree: true }).map((it) => it.playState));
  await orders.evaluate((button) => {
    for (const pulse of button.getAnimations({ subtree: true })) pulse.finish(); // one without an end can't be finished
  });
  expect(await pulses()).toEqual(['finished']);
  await servers.post('__order', { customer: CUSTOMER, offer: OFFER, articles: [ARTICLE] });
  await expect.poll(() => orders.getAttribute('data-real-amount')).toBe(String(waiting + 1));
  expect(await orders.getAttribute('class')).toContain('new-amount');
  expect(await pulses()).toEqual(['running']);

  await page.reload();
  await stationRuns(page);
  expect(await barButton(page, 'finished').getAttribute('aria-current')).toBe('page');
  expect(failures).toEqual([]);
});

test('staff set tone and popup for their device, synchronise, switch the language and log out', async () => {
  const { page, failures } = await openStation({ user: 'desk' });
  const choose = async (box: string) => {
    await button(page, 'Settings').click();
    await page.getByText(box).click();
  };
  await choose('Enable or disable the sound');
  await button(page, 'Change tone').click();
  const tones = page.locator('select[name="sound"]');
  expect([await tones.inputValue(), await tones.locator('option').count()]).toEqual(['ios', 19]);
  await tones.selectOption('Sound 13');
  await button(page, 'Save').click();

  await choose('Modify settings');
  await page.getByRole('switch', { name: 'Popup' }).click();
  await button(page, 'Save').click();
  await page.locator('.vrelModal').waitFor({ state: 'detached' });
  await page.reload();
  await stationRuns(page);
  const kept = () => [app.station_alert, app.station_sound, $('#sound_success').attr('src')?.split('/').pop()];
  expect(await page.evaluate(kept)).toEqual([false, true, '13.wav']);

  const download = page.waitForResponse(/getContent/);
  await choose('Reload configuration');
  await download;
  await chooseInMenu(page, 'Change language');
  await page.locator('[data-lang="de"]').click();
  await page.locator('.vrelModal').waitFor({ state: 'detached' });
  await chooseInMenu(page, await page.evaluate(() => label('logout', 'de')));
  await button(page, 'Ja').click();
  await page.waitForFunction(() => globalThis.app?.init.finished && !app.station_enabled);
  expect(failures).toEqual([]);
});

test('a resumed station shows its orders while the realtime service is down, and nothing covers them', async () => {
  const { page, servers } = await openStation();
  await servers.post('__fault', { down: true, port: 8101 });
  await page.clock.install();
  await page.reload();
  await stationRuns(page);
  await page.clock.runFor(20_000);
  await barButton(page, 'finished').click();
  expect(await page.locator('.kesto-loader, .popup-classic').count()).toBe(0);
});

test('a station of its own kind keeps its view when new content comes, and shows the menus in a module', async () => {
  const { page, servers, failures } = await openStation();
  await page.evaluate((offer) => {
    const { views, modules } = vrel.platforms.station;
    views.till = { dashboard: [], sidebar_menu: { menus: { text: 'Menus' } }, home: 'menus' };
    modules.menus = {
      customInit: true,
      init: (block: JQuery) => modules.contentPlayer.init(offer, 0, { container: $('<div>').appendTo(block) }),
    };
    modules.till = { steps: { openSubModule() {} } };
    Object.assign(app, { station_type: 'till' });
    vrel.app.backend_user_types.station.init();
  }, OFFER);
  await page.getByText('Mains').click();
  const dish = page.locator(`[data-content-player] > [data-id="${ARTICLE}"]`);
  await dish.waitFor();
  await servers.post('__content', { app: 'demo', table: 'articles', id: ARTICLE, values: { disabled: 1 } });
  await page.evaluate(() => vrel.app.polling.poll());
  await dish.waitFor({ state: 'detached', timeout: 15_000 });
  expect(await page.evaluate(() => vrel.platforms.station.helpers.getCurrentView())).toBe('till');
  expect(failures).toEqual([]);
});

test("an access link opens the station's page in a dialog, with a session of its own", async () => {
  const { page } = await openStation();
  const kept = () =>
    page.evaluate(
      () => new Promise((read) => vrel.forage.get('plan', (plan) => read([plan, vrel.storage.get('x-kesto-token1')]))),
    );
  await page.evaluate(() => new Promise((stored) => vrel.forage.set('plan', 'of the tables', stored)));
  const before = await kept();
  await page.evaluate(() => vrel.station.helpers.accessStation('station/Access/Get', {}));
  await page.frameLocator('.station-access iframe').locator('.station-head-btn.active').waitFor();
  expect(await kept()).toEqual(before);
});

test('on a phone no button of the bar lies half below those that stay, and one that is opened comes into sight', async () => {
  const { page } = await openStation();
  await page.setViewportSize({ width: 390, height: 844 });
  const beside = await barButton(page, 'requests').evaluate((orders) => {
    orders.parentElement?.scrollBy(45, 0);
    return orders.getBoundingClientRect().right + 20;
  });
  const pressed = () => page.evaluate((x) => document.elementFromPoint(x, 60)?.closest('a')?.dataset.key, beside);
  await expect.poll(pressed).toBe('spa');
  await barButton(page, 'finished').dispatchEvent('click');
  await expect.poll(pressed).toBe('finished');
  await barButton(page, 'sales').dispatchEvent('click');
  await expect.poll(async () => (await barButton(page, 'sales').boundingBox())?.x).toBeLessThan(320);
});

test('on a phone with large text the bar scrolls to its last button, and the page stays as wide as the screen', async () => {
  const { page } = await openStation();
  await page.setViewportSize({ width: 320, height: 560 });
  await (await page.context().newCDPSession(page)).send('Page.setFontSizes', { fontSizes: { standard: 32 } });
  const beside = await barButton(page, 'requests').evaluate(async (orders) => {
    orders.parentElement?.scrollBy(20, 0);
    for (const _frame of [1, 2, 3]) await new Promise(requestAnimationFrame);
    return document.elementFromPoint(300, 60)?.closest('a')?.dataset.key;
  });
  expect(beside).toBe('finished');
  await button(page, 'Settings').click();
  await page.getByText('Reload the platform').waitFor();
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(320);
});

test('Back presses the way back of a page that a key has opened, and never for ever one that goes back itself', async () => {
  const { page } = await openStation();
  const presses = () => page.evaluate(() => (window as any).presses);
  const open = (kind: 'steps' | 'entry' | 'none') =>
    page.evaluate((kind) => {
      let steps = 3;
      Object.assign(window, { presses: 0 });
      const goBack = () => {
        (window as any).presses += 1;
        if (kind !== 'steps') history.back();
        else if (!--steps) place.remove();
      };
      const place = vrel.ele.div('', [vrel.ele.btn('back-button', 'To the list', goBack), vrel.ele.btn('', 'Inside')]);
      const show = () => {
        if (kind === 'entry') history.pushState({ mine: 1 }, '');
        window.addEventListener('popstate', ({ state }) => kind === 'entry' && !state?.mine && place.remove());
        place.prependTo('.station');
      };
      $('.opener').remove();
      vrel.ele.btn('opener', 'Open it', show).prependTo('.station');
    }, kind);
  const shown = page.getByText('To the list');

  await open('steps');
  await button(page, 'Open it').press('Enter');
  for (const step of [1, 2, 3]) {
    await page.goBack();
    await expect.poll(presses).toBe(step);
  }
  expect(await shown.count()).toBe(0);

  await open('entry');
  await button(page, 'Open it').click();
  await button(page, 'Inside').click();
  await shown.click();
  await shown.waitFor({ state: 'detached' });
  expect(await presses()).toBe(1);
});

test('the menu shows neither what a plug-in hides nor what its closed menus hold', async () => {
  const { page } = await openStation();
  await page.evaluate(() => {
    const lines = [{ title: 'Laundry' }, { title: 'Minibar' }];
    const tools = { type: 'menu', id: 'tools', title: 'Our tools', entries: lines };
    vrel.sidebar.init({ own: { title: 'Own', entries: [tools, { title: 'Safe', hide: true }, { title: 'Rooms' }] } });
    vrel.sidebar.desktopOpen();
  });
  const menu = page.locator('#kesto-sidebar');
  const shown = () => menu.locator('.subtop').filter({ visible: true }).allTextContents();
  expect(await shown()).toEqual(['Laundry', 'Minibar', 'Rooms']); // a group's first menu opens by itself
  await menu.getByText('Our tools').click();
  expect(await shown()).toEqual(['Rooms']);
});
