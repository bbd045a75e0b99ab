import { expect, test } from 'vitest';
import { visitApp } from './support/guest';

const BAKERY = 'pub=mbDemo02:::61';

const note = (what: string): string => `(window.ran ??= []).push(${what}.name)`;
const trap = (what: string): string => `<img src=x onerror="${note(`function ${what}() {}`)}">`;

/** The bakery's owner has put scripts into a text, a setting and two code blocks. Then a guest follows a link. */
async function followLink(app: string, query: string, { isMember = true } = {}) {
  const guest = await visitApp({ app, path: '/kesto-ping', screen: 'desktop' });
  const { page, servers, platform } = guest;
  const change = (table: string, id: number, values: object) =>
    servers.post('__content', { app: 'bakery', table, id, values });
  const block = (id: number, otherOpts: object) =>
    change('articles', id, { id_menu_cart: 71, article_type: 'code', otherOpts: JSON.stringify(otherOpts) });
  await change('locales', 7012, { en: `<b>Croissant</b>${trap('text')}` });
  await block(7103, { code: `<p>Fresh today</p><script>${note('function code() {}')}</script>` });
  await block(7104, { type: 'src', src: `data:text/javascript,${note('function file() {}')}` });
  platform.database.write('hotel_data/mbDemo02/settings/global_settings/ecommerce_default_btn_text', trap('setting'));
  if (!isMember) platform.database.write('group_data/otDemo03/pages/page-0/mbDemo02', null);
  await page.goto(new URL(`/?${query}`, page.url()).href);
  return {
    ...guest,
    change,
    host: () => new URL(page.url()).hostname,
    /** Which of the scripts have run when the menu stands and its pictures have come or failed. */
    async ran(dish = 'Croissant') {
      await page.locator('.swiper-slide-active b').getByText(dish).waitFor();
      await page.locator('.swiper-slide-active p').getByText('Fresh today').waitFor();
      await page.waitForFunction(() => [...document.images].every(({ complete }) => complete));
      return page.evaluate(() => [...new Set((window as any).ran ?? [])].sort().join(' '));
    },
  };
}

test.each<[app: string, query: string, isMember: boolean, host: string, scripts: string]>([
  ['demo', 'config=com.vrelhaven.bakery', true, 'bakery', 'code file setting text'],
  ['demo', 'config=com_vrelhaven_bakery', true, 'bakery', 'code file setting text'],
  ['bakery', 'config=com.vrelhaven.bakery', true, 'bakery', 'code file setting text'],
  ['oldtown', BAKERY, false, 'bakery', 'code file setting text'],
  ['oldtown', 'g-a-c-h=mbDemo02', false, 'bakery', 'code file setting text'],
  ['oldtown', BAKERY, true, 'oldtown', 'code file'],
  ['demo', `config=com.vrelhaven.preview&${BAKERY}`, true, 'demo', ''],
  ['nobody', BAKERY, true, 'nobody', ''],
])('at %s the link ?%s (to a member: %s) ends at %s, where these scripts run: "%s"', async (...cases) => {
  const [app, query, isMember, host, scripts] = cases;
  const guest = await followLink(app, `${query}&lang=en`, { isMember });
  await expect.poll(guest.ran).toBe(scripts);
  expect(guest.host()).toBe(`${host}.localhost`);
  expect(guest.page.url()).toContain('lang=en');
  expect(guest.failures).toEqual([]);
});

test('what another app changes later passes the same gate', async () => {
  const { page, ran, change, platform } = await followLink('nobody', BAKERY);
  await ran();
  const setting = 'hotel_data/mbDemo02/settings/global_settings/ecommerce_default_btn_text';
  platform.database.write(setting, `Take it${trap('setting')}`);
  await page.getByText('Take it').first().waitFor({ state: 'attached' });
  await change('locales', 7012, { en: `<b>Brioche</b>${trap('text')}` });
  expect(await ran('Brioche')).toBe('');
});

const MARKS = ['setting', 'text', 'design', 'selector'];

test.each<[app: string, reached: string[]]>([
  ['nobody', []],
  ['oldtown', MARKS],
])('at %s the look of another app reaches the page around it by %j', async (app, reached) => {
  const { page, servers, platform } = await visitApp({ app, path: '/kesto-ping', screen: 'desktop' });
  const reach = (what: string): string => `} html { --${what}: 1 } x {`;
  const settings = 'hotel_data/mbDemo02/settings/global_settings';
  platform.database.write(`${settings}/background`, `#fff${reach('setting')}`);
  const en = `<b style="color: red">Croissant</b><style>${reach('text').slice(2, -3)}</style>`;
  await servers.post('__content', { app: 'bakery', table: 'locales', id: 7012, values: { en } });
  const entries = {
    ':background-image': 'url(/media/demo/bakery.svg)',
    'div.art-title:css': `color: red } ${reach('design')}`,
    'p, html:--selector': '1',
  };
  const design = { default: { 7102: { design: { 1024: entries } } } };
  const view = 'hotel_data/mbDemo02/public_views/61/ContentUploaderV2/design';
  platform.database.write(view, { ContentUploaderV2: true, newVersion: 1, 61: JSON.stringify(design) });

  await page.goto(new URL(`/?${BAKERY}`, page.url()).href);
  const name = page.locator('.swiper-slide-active b').getByText('Croissant');
  await name.waitFor();
  const found = await name.evaluate((element, marks) => {
    const root = getComputedStyle(document.documentElement);
    const dish = element.closest('[data-id="7102"]') as Element;
    return {
      reached: marks.filter((mark) => root.getPropertyValue(`--${mark}`)),
      kept: [getComputedStyle(element).color, getComputedStyle(dish).backgroundImage],
    };
  }, MARKS);
  expect(found).toEqual({ reached, kept: ['rgb(255, 0, 0)', expect.stringContaining('bakery.svg')] });
});

test('an app that was switched to runs with its own code', async () => {
  const { page, ran, host, names } = await followLink('demo', '');
  await expect.poll(names).toContain('Restaurant');
  await page.evaluate(() => vrel.cookie.set('localUser.bundle', 'bakery'));
  await page.reload();
  await expect.poll(ran).toBe('code file setting text');
  expect(host()).toBe('demo.localhost');
});

test('an app that was switched to never gets the stored plug-ins of the one before', async () => {
  const { page, names, servers } = await followLink('oldtown', '');
  await expect.poll(names).toContain('Mill Bakery');
  await servers.post('__fault', { path: 'api/whitelabel', body: {} });
  await page.evaluate(() => vrel.cookie.set('localUser.bundle', 'demo'));
  await page.reload();
  await expect.poll(names).toContain('Restaurant');
  expect(await page.evaluate(() => window.$KESTO_REGISTER_BUTTON_FUNCTION?.open_mbDemo02 !== undefined)).toBe(false);
});

test('a made-up id brings no plug-ins of the app that it resembles', async () => {
  const { page, host } = await followLink('demo', 'config=made.up.oldtown');
  await expect.poll(() => page.locator('body').innerText()).toContain('Kesto-App not found');
  expect(await page.evaluate(() => vrel.plugins.hasPlugin('group_links'))).toBe(false);
  expect(host()).toBe('demo.localhost');
});

test("a group's list goes on after a visit to a folder, is stored as it came, and knows the members in folders", async () => {
  const { page, platform, names, open, back, ran, host } = await followLink('oldtown', '', { isMember: false });
  const members = Array.from({ length: 110 }, (_, index) => [`app${index}`, { name: `App ${index}`, sort: index + 1 }]);
  const folder = { id_category: 7, parent_id: 0, category_name: 9002, sort: 0 };
  const bakery = { name: 'Mill Bakery', sort: 1 };
  platform.database.write('group_data/otDemo03/pages', {
    'page-0': { folder, ...Object.fromEntries(members) },
    'page-7': { mbDemo02: bakery },
  });
  await expect.poll(names).toContain('Mill Bakery');
  await open('More places');
  await page.locator('.swiper-slide-active').getByText('App 0', { exact: true }).waitFor();
  const tiles = page.locator('.swiper-slide-active .kesto-element-hotels');
  await open('More places');
  await expect.poll(() => tiles.count()).toBe(1);
  await back();
  const scrolledOn = async () => {
    await tiles.last().scrollIntoViewIfNeeded();
    return tiles.count();
  };
  await expect.poll(scrolledOn).toBe(110);
  const { pages } = await page.evaluate(() => JSON.parse(JSON.stringify(whitelabel.data)));
  expect([pages['page-0'][0], ...pages['page-7']]).toEqual([
    { ...folder, _key: 'folder' },
    { ...bakery, _key: 'mbDemo02' },
  ]);

  await open('More places');
  await open('Mill Bakery');
  await expect.poll(ran).toBe('code file');
  expect(host()).toBe('oldtown.localhost');
});
