/*
 * Watches the start of the app while scripts, words or answers are late, broken or replaced. Most
 * tests hold back or falsify requests in the browser, or set faults on the platform, and then look
 * at what the guest sees in the meantime. Releasing the held requests shows whether the page
 * catches up. Routes, init scripts and a page clock have to be in place before the page is opened,
 * since the first moments are what counts. Other tests cover a second visit, which can draw on the
 * browser's cache and on what the device has stored.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { askServers } from './support/ask-servers';
import { startJourney } from './support/open-app';
import { basketOf } from './support/ordering';

const TABLE = '/?pub=hkDemo01:::31&h-a-c-o=5&h-a-c-c=51';
const DEFERRED = /\/(client|deferred|sanitizer|structure|tools)\.js/;

/**
 * Looks for dishes and offers in the slide that is active, so elements prepared in other slides
 * don't count as shown.
 */
const shown = (page: Page) => page.locator('.swiper-slide-active :is(.kesto-element-articles, .kesto-element-offers)');

/** Keeps the deferred scripts from the page until the returned function is called. */
async function holdBack(page: Page, scripts = DEFERRED): Promise<() => void> {
  let release = (): void => {};
  const released = new Promise<void>((done) => {
    // The function given to a promise runs at once, so the returned release is already the real
    // one. One call lets all waiting requests go, and later ones pass without a stop.
    release = done;
  });
  await page.route(scripts, (route) => released.then(() => route.continue()));
  return release;
}

// On a busy machine an early answer may be too late. The app then rightly turns to the client, which is held back here.
test.each([
  ['demo', '/', 'en'],
  ['demo', '/', 'de', 1],
  ['demo', '/', 'it'],
  ['demo', `${TABLE}&lang=de`, 'en', 1],
  ['bakery', '/', 'en'],
  ['oldtown', '/', 'en'],
])('%s%s in %s stands without a deferred script at two visits', { retry: 1 }, async (app, path, device, words = 0) => {
  // The last column is the number of word files that a visit may fetch, none unless stated. A
  // language in the address goes before that of the device, so the table link with German on an
  // English device needs one.
  const { page, origin } = await startJourney({ app });
  await page.addInitScript((value) => void Object.defineProperty(navigator, 'language', { value }), device);
  const asked: string[] = [];
  const waits: string[] = [];
  page.on('request', (request) => asked.push(request.url()));
  page.on('console', (message) => message.text().includes('The page waits') && waits.push(message.text()));
  await holdBack(page);
  for (const _visit of ['first', 'next']) {
    // Waits for the parsed document and not for the load event, which the held scripts could keep
    // from coming.
    await page.goto(origin + path, { waitUntil: 'domcontentloaded' });
    await shown(page).first().waitFor();
    expect(await page.locator('.firstLoader').count()).toBe(0);
    // A plug-in's style sheet is asked for twice: once it is checked, the browser takes it from its cache.
    const questions = asked.splice(0).filter((address) => /\.json|\/api\/|\/plugins\/.*\.js|texts_/.test(address));
    // A repeated address would mean that an early question was asked once more by a later part of
    // the app. The list is emptied at each visit, so the two visits are judged apart.
    expect(questions).toEqual([...new Set(questions)]);
    expect(questions.filter((address) => address.includes('texts_'))).toHaveLength(words);
    // The next visit starts from the device's copy, and a read comes after all writes.
    await page.evaluate(() => new Promise((read) => vrel.forage.get('whitelabel', read)));
  }
  expect(waits).toEqual([]);
});

test("a group's link to a member needs no script but the sanitizer", async () => {
  const { page, origin } = await startJourney({ app: 'oldtown' });
  await holdBack(page, /\/(client|deferred|tools)\.js/);
  await page.goto(`${origin}/?pub=mbDemo02:::61`, { waitUntil: 'domcontentloaded' });
  await page.getByText('Welcome roll').waitFor();
});

test("the guest is told when the sanitizer doesn't come, and sees the member when it does", async () => {
  const { page, origin } = await startJourney({ app: 'oldtown' });
  const release = await holdBack(page, /\/sanitizer\.js/);
  // Has to be installed before the page is opened, so that its timers are set on this clock.
  await page.clock.install();
  await page.goto(`${origin}/?pub=mbDemo02:::61`, { waitUntil: 'domcontentloaded' });
  const message = page.getByText('Please check your internet connection');
  // Each round moves the page's clock on by a second after a pause of a tenth, so a wait of many
  // seconds passes quickly. Stepping stops once the message is there.
  await expect
    .poll(() => page.clock.runFor(1000).then(() => message.count()), { interval: 100, timeout: 20_000 })
    .toBe(1);
  release();
  await page.getByText('Welcome roll').waitFor();
  await message.waitFor({ state: 'detached' });
});

test("words that don't come keep nobody from the dishes, and replace the English ones when they do", async () => {
  const { page, origin } = await startJourney();
  const release = await holdBack(page, /texts_de/);
  await page.goto(`${origin}${TABLE}&lang=de`, { waitUntil: 'domcontentloaded' });
  await page.getByText('12 Ratings').waitFor();
  await page.evaluate(() => {
    // Puts a dish into the basket by script, so that its dialog has a line with an amount to show.
    basket_object = { id_menu: 502 };
    vrel.basket.set();
  });
  const { open, dialog } = basketOf(page);
  await open();
  // The deferred scripts are free to come here; just the German words are missing, so the dialog
  // must open in English.
  await dialog.getByLabel('One more').waitFor();
  await dialog.locator('.vrelModal-button-close').click();
  release();
  // The words are exchanged in the standing page, without another visit. Attributes and text in
  // the menu must follow, and so must a dialog that is opened again.
  await page.getByText('12 Bewertungen').waitFor();
  expect(await page.locator('#menu').textContent()).toContain('Sprache ändern');
  await open();
  await dialog.getByLabel('Eins mehr').waitFor();
});

test('the language can be chosen before the deferred scripts are there, and the last choice counts', async () => {
  const { page, origin } = await startJourney();
  await holdBack(page);
  // The held language is asked for separately, as the pattern for the deferred scripts doesn't
  // cover word files.
  const release = await holdBack(page, /texts_fr/);
  await page.goto(origin + TABLE, { waitUntil: 'domcontentloaded' });
  await shown(page).first().waitFor();
  await page.evaluate(() => void language.modal());
  // The wait starts before the click. Started after it, it could miss a request that has already
  // gone out.
  const asked = page.waitForRequest(/texts_fr/);
  await page.locator('[data-lang=fr]').click();
  await asked;
  await page.locator('[data-lang=de]').click();
  await page.getByText('12 Bewertungen').waitFor();
  release();
  // Resolves when the late French words are in. Checking earlier would prove nothing, because it
  // is their arrival that could switch the language back.
  await page.evaluate(() => new Promise<void>((arrived) => vrel.awaitWords('fr', arrived)));
  expect(await page.evaluate(() => languages.activeLang)).toBe('de');
});

test('the ring stays until there is something to see', async () => {
  const { page, origin } = await startJourney();
  await page.addInitScript(() => {
    const observer = new MutationObserver(() => {
      // Does nothing until the main part exists and the cover is gone. At that very change it
      // notes how many dishes stand, so a screen that fills up a moment later would be recorded as
      // 0.
      if (!document.querySelector('#main') || document.querySelector('.firstLoader')) return;
      observer.disconnect();
      Object.assign(window, { uncovered: document.querySelectorAll('.kesto-element-articles').length });
    });
    observer.observe(document, { childList: true, subtree: true });
  });
  await page.goto(origin + TABLE);
  await expect.poll(() => page.evaluate('window.uncovered')).toBe(2);
});

test("the first seconds have the business's colours and ask for its font, at the next visit before any answer", async () => {
  const { page, origin, platform } = await startJourney();
  const colours = { background: '#1b1b1b', mobile_color: 'gold' };
  for (const [name, value] of Object.entries(colours))
    await askServers(platform).post('__set', { path: `hotel_data/hkDemo01/settings/global_settings/${name}`, value });
  // Reads the cover's background, the colour of its ring and the number of font links. Once the
  // cover is gone it says so, and the comparison fails instead of reading another element.
  const ring = () =>
    page.evaluate(() => {
      const [cover, font] = [document.querySelector('.firstLoader'), 'link[data-font-hash]'];
      if (!cover) return 'gone';
      const { borderTopColor } = getComputedStyle(cover, '::after');
      return [getComputedStyle(cover).backgroundColor, borderTopColor, document.querySelectorAll(font).length];
    });
  const release = await holdBack(page, /relhaven\.js/);
  await page.goto(origin, { waitUntil: 'commit' });
  // #1b1b1b is 27 in each channel, and gold is 255, 215, 0. With the app's main script held back,
  // the colours must come from elsewhere.
  await expect.poll(ring).toEqual(['rgb(27, 27, 27)', 'rgb(255, 215, 0)', 1]);
  release();
  // The second visit lives on this stored look, so leaving before it is written would make that
  // visit fail.
  await page.waitForFunction(() => localStorage['whitelabel-look']);

  // Now the data requests are held as well, which leaves the device's own copy as the source of
  // the colours.
  await holdBack(page, /relhaven\.js|\.json|\/api\//);
  await page.goto(origin, { waitUntil: 'commit' });
  await expect.poll(ring).toEqual(['rgb(27, 27, 27)', 'rgb(255, 215, 0)', 1]);
});

test('what the owner changes before the live data are there shows with them', async () => {
  const { page, origin, platform } = await startJourney();
  const release = await holdBack(page);
  await page.goto(origin + TABLE, { waitUntil: 'domcontentloaded' });
  // The old price has to be on the screen before the change is made. Otherwise the new one could
  // come with the first drawing and the test would say nothing about the live data.
  await shown(page).first().waitFor();
  const change = { app: 'demo', table: 'articles', id: 502, values: { menu_price: '15.50' } };
  await askServers(platform).post('__content', change);
  release();
  await expect.poll(() => page.locator('.kesto-element-articles[data-id="502"]').innerText()).toContain('15.50');
});

test.each([{ status: 503 }, { delay: 60_000 }])('early questions that end in %j are asked again', async (trouble) => {
  const { page, origin, platform } = await startJourney();
  for (const path of ['api/whitelabel', 'whitelabel/', 'hotel_data/hkDemo01/public_views/31'])
    await askServers(platform).post('__fault', { path, ...trouble });
  await page.goto(origin + TABLE);
  // The limit of 20 seconds is well below the delay of 60, so the test passes only if the page
  // stops waiting and asks again.
  await expect.poll(() => shown(page).count(), { timeout: 20_000 }).toBe(2);
});

test('whoever calls too early gets the real thing; a script that is not the published one never runs, and is asked for again', async () => {
  const { page, origin } = await startJourney();
  let isGenuine = false;
  // The handler looks at the flag at each request. The same route first delivers a script with
  // other content and later the published one.
  await page.route(/\/(deferred|texts_fr)\.js/, (route) =>
    isGenuine ? route.continue() : route.fulfill({ body: 'window.forged = true', contentType: 'text/javascript' }),
  );
  await page.goto(origin + TABLE);
  await shown(page).first().waitFor();
  // The call waits for its script and fails with it. A label in contrast falls back to English,
  // since a missing translation shouldn't stop a page.
  await expect(page.evaluate(() => getCountryName('CH'))).rejects.toThrow('does not match its digest');
  expect(await page.evaluate(() => label('yes', 'fr'))).toBe('Yes');
  expect(await page.evaluate(() => label('yes', 'it'))).toBe('Sì');

  isGenuine = true;
  await page.waitForFunction(() => $DEFERRED?.deferred && $DEFERRED.texts_fr);
  // The forged script would have left a global behind. Its absence shows that the content was
  // checked before it ran, not after.
  const got = await page.evaluate(() => [getCountryName('CH'), label('yes', 'fr'), 'forged' in window]);
  expect(got).toEqual(['Switzerland', 'Oui', false]);
});

test.each(['deferred', 'structure'])('a page of an earlier build, whose "%s" is gone, is loaded anew', async (name) => {
  const { page, origin } = await startJourney();
  // Counts requests for documents, and the route below uses the number: during the first load the
  // script is missing, from the second on it is there.
  let loads = 0;
  page.on('request', (request) => request.isNavigationRequest() && loads++);
  await page.route(new RegExp(`/${name}\\.js`), (route) =>
    loads > 1 ? route.continue() : route.fulfill({ status: 404 }),
  );
  // An empty list of files stands for a newer build that no longer knows the script.
  await page.route(/integrity\.json/, (route) => route.fulfill({ json: { files: {} } }));
  await page.goto(origin + TABLE);
  await shown(page).first().waitFor();
  const draw = () =>
    page.evaluate(() => {
      // Shows whether Vue's compiler is at work. Uncompiled, the element keeps its text "Soup";
      // compiled, the false condition removes it and the text is empty.
      const element = $('<p><b v-if="isOpen">Soup</b></p>').appendTo('body');
      vrel.vue.new(element, { isOpen: false });
      return element.text();
    });
  // Drawing is what asks for the missing script in this case, so without this call there would be
  // no second load to wait for.
  if (name === 'structure') expect(await draw()).toBe('Soup');
  await expect.poll(() => loads).toBe(2);
  await shown(page).first().waitFor();
  expect(await draw()).toBe('');
});

test.each([
  ['script/jquery.js', 503],
  ['script/custom2/relhaven.js', 200],
  ['style/custom2/custom.min.css', 200],
])('%s is asked for again when a %i brings something else, and at last the guest is told', async (file, status) => {
  const { page, origin, platform } = await startJourney();
  const servers = askServers(platform);
  // Three attempts of the page, two of them after a look past the browser's cache, and one more after the guest's tap.
  await servers.post('__fault', { path: `app/${file}`, status, times: 6 });
  await page.goto(`${origin}${TABLE}&lang=de`, { waitUntil: 'commit' });
  // The message is in German although the app itself didn't load, so its language has to come from
  // the address alone.
  await page.getByRole('alert').getByText('Die App konnte nicht geladen werden').waitFor();
  await page.getByRole('button').click();
  await shown(page).first().waitFor();
  const asked = await servers.asked(file);
  // Two looks past the cache belong to the page's own attempts and the third to the tap. Without
  // them the browser could hand out the same broken copy again.
  expect(asked.filter(({ headers }) => headers['cache-control'] === 'no-cache')).toHaveLength(3);
});

test('a file of the library that never comes is asked for again', async () => {
  const { page, origin, platform } = await startJourney();
  const servers = askServers(platform);
  await servers.post('__fault', { path: 'app/script/custom2/login.js', delay: 60_000 });
  await page.clock.install();
  await page.goto(origin + TABLE, { waitUntil: 'commit' });
  // The clock may move only once the library has begun to load, so that the wait for its missing
  // file is already running.
  await expect.poll(() => page.evaluate('typeof vrel')).toBe('object');
  await page.clock.runFor(22_000).catch(() => {}); // the page goes while its clock runs
  await shown(page).first().waitFor();
});

test('a later visit takes all plug-ins from the cache, and no visit fetches an icon font', async () => {
  const { page, origin } = await startJourney();
  const fetched = async (kind: RegExp) => {
    await page.goto(`${origin}/?pub=hkDemo01:::31&h-a-c-o=5&h-a-c-c=52`);
    await page.locator('.kesto-element-articles').first().waitFor();
    const names = await page.evaluate(async () => {
      // Fonts are fetched when text needs them, so the list is read after the page has finished
      // with them.
      await document.fonts.ready;
      const entries = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
      // A transfer size of 0 means that the file came from the cache. What remains are the files
      // that went over the network.
      return entries.filter(({ transferSize }) => transferSize).map(({ name }) => name);
    });
    return names.filter((name) => kind.test(name));
  };
  // This visit also fills the cache for the next one, so the two checks can't change places.
  expect(await fetched(/ionicons|fontawesome/)).toEqual([]);
  expect(await fetched(/\/plugins\//)).toEqual([]);
});

test('glyphs without a drawing follow the first screen, and leave the drawings alone', async () => {
  const { page, origin } = await startJourney();
  await page.goto(origin);
  await page.locator('#glyph-style').waitFor({ state: 'attached' });
  const looks = await page.evaluate(() =>
    ['ion-xbox', 'fa fa-paw', 'ion-close'].map((name) => {
      const { content, fontFamily } = getComputedStyle($('<i>').addClass(name).appendTo('body')[0], '::before');
      // An icon with a drawing has empty content. Otherwise the content is a character in
      // quotation marks, and position 1 skips the opening one: "Ionicons f30c" is font and code
      // point.
      return content === '""' ? 'drawn' : `${fontFamily} ${content.codePointAt(1)?.toString(16)}`;
    }),
  );
  expect(looks).toEqual(['Ionicons f30c', 'FontAwesome f1b0', 'drawn']);
});

test("a plug-in's element whose parts come and go has Vue's compiler fetched", async () => {
  const { page, origin } = await startJourney({ app: 'demo' });
  await page.goto(origin + TABLE);
  await shown(page).first().waitFor();
  const texts = await page.evaluate(async () => {
    const row = { names: ['Soup'], isOpen: false };
    const list = $('<p><b v-for="name in names" v-text="name"></b><i v-if="isOpen" v-on:click="names.pop()">!</i></p>');
    vrel.vue.new(list.appendTo(document.body), row);
    const closed = list.text();
    // Changes the plain object that was handed over, not the element. The page must notice both
    // the new value and the longer list.
    Object.assign(row, { isOpen: true }).names.push('Stew');
    // Vue draws changes a little later and not within the assignment, so reading at once would
    // still give the old text.
    await new Promise((drawn) => setTimeout(drawn, 50));
    const open = list.text();
    list.find('i')[0].click();
    await new Promise((drawn) => setTimeout(drawn, 50));
    return [closed, open, list.text()];
  });
  // The click takes the last name away, which leads from "SoupStew!" to "Soup!" and proves that
  // the compiled handler works too.
  expect(texts).toEqual(['Soup', 'SoupStew!', 'Soup!']);
});
