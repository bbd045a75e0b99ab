import { beforeEach, expect, test, vi } from 'vitest';

type Deliver = (key: string, value: any) => void;

/** The database of a test: whoever listens at a path hears of each value that is put there. */
const values: Record<string, any> = {};
const listeners: Record<string, Deliver> = {};
const asked: string[] = [];
const pushed: [string, any][] = [];

const { app_view } = vrel.platforms.mobile.modules;
const classic = vi.fn();
const VIEW = 'hotel_data/app1/public_views/31';
const ACTIVE = 'hotel_data/app1/public_views/active';

/** The name in each view that has reached the content cache, and "drawn" whenever the content starts anew. */
const shown: string[] = [];
vrel.app.makeReady();
kesto_register_content_ready(() => shown.push(String(locales[1]?.en)), true);
vrel.platforms.mobile.modules.content.show = () => void shown.push('drawn');

class FakeDatabase {
  expose = () => this;
  get(path: string, mode: string, _event: string, deliver: Deliver) {
    asked.push(`${mode} ${path}`);
    if (mode === 'on') listeners[path] = deliver;
    if (path in values || mode === 'once') deliver('', values[path] ?? null);
  }
  off(path: string) {
    delete listeners[path];
  }
  push(path: string, record: any) {
    pushed.push([path, record]);
  }
}

function put(path: string, value: any) {
  values[path] = value;
  listeners[path]?.('', value);
}

const record = (ts: number, name: string) => ({ ts, data: JSON.stringify({ locales: { 1: { en: name } } }) });

beforeEach(() => {
  for (const store of [values, listeners]) for (const path of Object.keys(store)) delete store[path];
  for (const list of [asked, pushed, shown, classic.mock.calls]) list.length = 0;
  Object.assign(vrel.firebase, {
    database: FakeDatabase,
    data: { listeners, noAuth_refs: () => ({ statistics: 's' }) },
  });
  Object.assign(vrel.public, { active: null, listeners: {}, whitelabel_public_view: null });
  Object.assign(vrel.popup, { classic });
  vrel.app.isApp = () => 'whitelabel';
  vrel.app.initApp = () => vrel.whitelabel.callback?.();
  vrel.whitelabel.active = true;
  whitelabel = {
    connect: { uid: 'app1', type: 1, packageName: 'com.vrelhaven.app1' },
    data: { settings: { fqdn: 'a.example' }, hotel_data: { app1: {} } },
  };
  Object.assign(globalThis, { isDeviceApp: false, BuildInfo: { packageName: 'com.vrelhaven.app1' } });
  loc = {};
});

test('the first start reads the view, draws it, and then only applies its changes', () => {
  Object.assign(values, { [ACTIVE]: { data: 31 }, [VIEW]: record(1, 'Menu') });
  app_view.getActiveAppView('app1');
  expect(shown).toEqual(['Menu', 'drawn']);
  put(VIEW, record(2, 'New menu'));
  expect(shown).toEqual(['Menu', 'drawn', 'New menu']);
  (vrel.public as any).init(); // a plug-in draws it anew
  expect(shown.slice(3)).toEqual(['New menu', 'drawn']);
  expect(whitelabel.data.hotel_data.app1).toMatchObject({ ts: 2, qr: 'app?pub=app1:::31' });
  expect(pushed[0][0]).toBe('s/scannedViews/31');
  expect(vrel.appflow.flags).toMatchObject({ subApp: true, whitelabel: true });
});

test('while the owner works, a returning guest reads the first change and the last, and none of a view that was replaced', () => {
  vi.useFakeTimers();
  whitelabel.data.hotel_data.app1 = { public: {}, ts: 0, qr: 'app?pub=app1:::31' };
  vrel.vue.new(vrel.ele.div().appendTo(document.body), { whitelabel }); // as each bar does
  app_view.getActiveAppView('app1');
  const change = (stamps: number[]) => {
    for (const ts of stamps) {
      values[VIEW] = record(ts, `Menu ${ts}`);
      put(`${VIEW}/ts`, ts);
      vi.advanceTimersByTime(400);
    }
  };
  shown.length = 0;
  change([1, 2, 3, 4, 5, 6, 7, 8, 9, 10]);
  expect(shown).toEqual(['Menu 1']);
  vi.advanceTimersByTime(1000);
  expect(shown).toEqual(['Menu 1', 'Menu 10']);
  const { public: stored } = JSON.parse(JSON.stringify(whitelabel)) && whitelabel.data.hotel_data.app1;
  expect(Object.getOwnPropertyDescriptor(stored.locales, 1)).toHaveProperty('value');

  change([11]);
  whitelabel.data.hotel_data.app1 = { public: {}, ts: 1, qr: 'app?pub=app1:::32' };
  vi.advanceTimersByTime(10_000);
  expect(shown).toEqual(['Menu 1', 'Menu 10']);
  vi.useRealTimers();
});

test('a stored start view is there at once; it is read again only when it has changed', () => {
  const stored = { public: { locales: { 1: { en: 'Menu' } } }, ts: 1, qr: 'app?pub=app1:::31' };
  whitelabel.data.hotel_data.app1 = stored;
  app_view.getActiveAppView('app1');
  expect(shown).toEqual(['Menu', 'drawn']);
  put(`${VIEW}/ts`, 1);
  put(ACTIVE, { data: 31 });
  expect(asked.filter((read) => read.endsWith('31'))).toEqual([]);
  values[VIEW] = record(2, 'New menu');
  put(`${VIEW}/ts`, 2);
  expect(shown).toEqual(['Menu', 'drawn', 'New menu']);
});

test('when the owner chooses another start view, the app starts anew, but not for who visits a view', async () => {
  const restart = vi.fn(() => false as const);
  vrel.app.isApp = restart;
  vrel.forage.delete = (_key, done) => done && done();
  whitelabel.data.hotel_data.app1 = { public: {}, qr: 'app?pub=app1:::31' };
  app_view.getActiveAppView('app1');
  const calls = () => restart.mock.calls.filter(([status]: any) => !status).length;
  whitelabel.connect.public = true;
  put(ACTIVE, { data: 32 });
  expect(calls()).toBe(0);
  whitelabel.connect.public = false;
  put(ACTIVE, { data: 32 });
  expect(calls()).toBe(1);
});

test.each<[link: string, type: number, opens: boolean]>([
  ['app?pub=app1:::31', 1, true],
  ['pub=app1:::31&h-a-c-o=5', 1, true],
  ['https://demo.example/?pub=app1:::31#p1', 1, true],
  ['https://demo.example/?pub=app1%3A%3a%3A31&h-a-c-o=5', 1, true],
  ['app?pub=app2:::31', 1, false],
  ['app?pub=app2:::31', 2, true],
  ['app?pub=app1', 1, false],
  ['app?pub=app1:::31/data', 1, false],
  ['app?pub=../app1:::31', 1, false],
])('the link %s in an app of type %i', (link, type, opens) => {
  whitelabel.connect.type = type;
  vrel.active.override_hotel = 'app2'; // so far it has been about to open
  Object.assign(values, { [VIEW]: record(1, 'Menu'), 'hotel_data/app2/public_views/31': record(1, 'Menu') });
  expect(app_view.load.public_view(link)).toBe(opens ? undefined : false);
  expect(shown).toEqual(opens ? ['Menu', 'drawn'] : []);
  expect(classic).toHaveBeenCalledTimes(opens ? 0 : 1);
  expect(whitelabel.connect.public === true).toBe(opens);
  expect(vrel.active.hotel()).toBe(type === 2 ? 'app2' : 0);
});

test.each([true, false])('an installed group shows any app, and the code of members only: %s', (isMember) => {
  const block = { id_menu: 1, article_type: 'code', otherOpts: { code: '<p>Hi</p><script>run()</script>' } };
  isDeviceApp = true;
  whitelabel.connect.type = 2;
  Object.assign(values, {
    'group_data/app1/pages': { 'page-7': { app2: isMember ? { name: 'Two' } : undefined } },
    'hotel_data/app2/settings/fqdn': 'two.example',
    'hotel_data/app2/public_views/31': { data: JSON.stringify({ a: { 1: block } }) },
  });
  for (const _visit of ['from the group', 'from within that app']) {
    app_view.load.public_view('app?pub=app2:::31');
    expect(localCache.articles?.[1].otherOpts).toEqual(isMember ? block.otherOpts : { code: '<p>Hi</p>' });
  }
});

test('a second member that was tapped before the first one came opens in its place', () => {
  isDeviceApp = true;
  whitelabel.connect.type = 2;
  for (const uid of ['app2', 'app3']) {
    values[`hotel_data/${uid}/public_views/31`] = record(1, uid);
    app_view.load.public_view(`app?pub=${uid}:::31`);
  }
  expect([shown, classic.mock.calls]).toEqual([['app2', 'drawn', 'app3', 'drawn'], []]);
});

test('a plug-in that asks for the view of another member stops nobody on the way to theirs', () => {
  isDeviceApp = true;
  whitelabel.connect.type = 2;
  values['hotel_data/app3/public_views/active'] = { data: 32 };
  const found = vi.fn();
  app_view.load.public_view('app?pub=app2:::31');
  app_view.getActiveAppView('app3', true, found);
  put('hotel_data/app2/public_views/31', record(1, 'Member'));
  expect([shown, found.mock.calls]).toEqual([['Member', 'drawn'], [[32]]]);
});

test.each(['/active', 'page-0/app2', '/31', '/settings', '/settings/fqdn'])(
  'a member whose %s comes late opens no more when the guest has gone on in the group',
  (slow) => {
    isDeviceApp = slow !== '/settings/fqdn'; // a browser asks for it, to leave for the host of an app that is no member
    whitelabel.connect.type = 2;
    Object.assign(values, {
      'hotel_data/app2/settings/fqdn': 'two.example',
      'hotel_data/app2/public_views/active': { data: 31 },
      'hotel_data/app2/public_views/31': record(1, 'Menu'),
    });
    let arrive = () => {};
    const { get } = FakeDatabase.prototype;
    const held = vi.spyOn(FakeDatabase.prototype, 'get').mockImplementation((path, ...given) => {
      if (path.endsWith(slow)) arrive = () => get(path, ...given);
      else get(path, ...given);
    });
    vrel.whitelabel.loadSubApp('app2');
    expect([shown, vrel.active.hotel()]).toEqual([[], 'app2']);
    vrel.plugins.swiper.home();
    expect(loader.isShown()).toBe(false);
    loader.start(); // for what the guest does there
    arrive();
    expect([shown, vrel.active.hotel(), whitelabel.connect.uid]).toEqual([['drawn'], 0, 'app1']);
    expect(loader.isShown()).toBe(true);
    loader.stop();
    held.mockRestore();
  },
);

test('a member that a plug-in opens again is drawn again', () => {
  isDeviceApp = true;
  whitelabel.connect.type = 2;
  values['hotel_data/app2/public_views/31'] = record(1, 'Member');
  app_view.load.sub_app('app?pub=app2:::31');
  vrel.public.active = null; // the group's own view has come back
  app_view.load.sub_app('app?pub=app2:::31');
  expect(shown).toEqual(['Member', 'drawn', 'Member', 'drawn']);
});

test('a visited view that its guest has called up once more, and then gone on in it, still follows its owner', () => {
  values[VIEW] = record(1, 'Menu');
  app_view.load.public_view('app?pub=app1:::31');
  delete values[VIEW]; // it takes a moment
  app_view.load.public_view('app?pub=app1:::31');
  vrel.plugins.swiper.home();
  put(VIEW, record(1, 'Menu'));
  put(VIEW, record(2, 'New menu'));
  expect(shown.filter((name) => name !== 'drawn')).toEqual(['Menu', 'Menu', 'New menu']);
});

test('a member that its guest has left, and then called up in vain, changes nothing in the group', () => {
  isDeviceApp = true;
  const own = { ...whitelabel.connect, type: 2 };
  const view = 'hotel_data/app2/public_views/31';
  Object.assign(values, { [ACTIVE]: { data: 31 }, [VIEW]: record(1, 'Group'), [view]: record(1, 'Member') });
  whitelabel.connect = own;
  app_view.load.public_view('app?pub=app2:::31');
  whitelabel = { connect: own, data: { settings: {}, hotel_data: { app1: {} } } };
  app_view.getActiveAppView('app1');
  delete values[view]; // it takes a moment
  app_view.load.public_view('app?pub=app2:::31');
  vrel.plugins.swiper.home();
  put(view, record(1, 'Member'));
  expect(shown.filter((name) => name !== 'drawn')).toEqual(['Member', 'Group']);
});

test("a visited app's settings that come late leave the host of the app that is back", () => {
  let bringSettings = () => {};
  const { get } = FakeDatabase.prototype;
  const held = vi.spyOn(FakeDatabase.prototype, 'get').mockImplementation((path, mode, event, deliver) => {
    if (path.endsWith('/settings')) bringSettings = () => deliver('', { fqdn: 'two.example' });
    else get(path, mode, event, deliver);
  });
  const own = { ...whitelabel.connect, type: 2 };
  whitelabel.connect = own;
  isDeviceApp = true;
  fqdn = 'a.example';
  values['hotel_data/app2/public_views/31'] = record(1, 'Menu');
  app_view.load.public_view('app?pub=app2:::31');
  bringSettings(); // it opens with them, and reads them anew
  whitelabel.connect = own;
  bringSettings();
  expect([shown, fqdn]).toEqual([['Menu', 'drawn'], 'a.example']);
  held.mockRestore();
});

test('a visited view that is taken away empties the pages, and comes back as a change that fills them', () => {
  const emptied = vi.spyOn(vrel.plugins.swiper, 'delete_all').mockImplementation(() => {});
  const filled = vi.spyOn(vrel.plugins.swiper, 'home').mockImplementation(() => {});
  values[VIEW] = record(1, 'Menu');
  app_view.load.public_view('app?pub=app1:::31');
  put(VIEW, null);
  expect(emptied).toHaveBeenCalledWith(true, { 'data-hotel': 0 });
  expect(classic).toHaveBeenCalledWith('Not found', 'View not found or disabled.', true);
  put(VIEW, record(2, 'Menu'));
  expect(shown).toEqual(['Menu', 'drawn', 'Menu']);
  expect(filled).toHaveBeenCalledTimes(1);
  emptied.mockRestore();
  filled.mockRestore();
});

test('a member that has no view online never counts as open, and leads back to its group', () => {
  loc = { id_location: 91 };
  document.body.innerHTML = '<div id="slider" class="swiper"><div class="swiper-wrapper"></div></div>';
  vrel.plugins.swiper.ele(true);
  vrel.plugins.swiper.new(); // the list of members has made room for this one
  vrel.plugins.contentLoader(container);
  vrel.whitelabel.loadSubApp('gone');
  expect([vrel.active.hotel(), shown, classic.mock.calls.length]).toEqual([0, ['drawn'], 1]);
  document.body.innerHTML = '';
});

test('a scanned code leads to one offer, and the next one elsewhere', () => {
  isDeviceApp = true;
  values[VIEW] = record(1, 'Menu');
  const linked = () => [getUrlParameter('h-a-c-o'), getUrlParameter('h-a-c-c')];
  app_view.load.public_view('app?pub=app1:::31&h-a-c-c=52&h-a-c-o=5#x');
  expect(linked()).toEqual(['5', '52']);
  app_view.load.public_view('app?pub=app1:::31&h-a-c-o=6');
  expect(linked()).toEqual(['6', undefined]);
  app_view.getActiveAppView('app1');
  expect(linked()).toEqual([undefined, undefined]);
});

test('both stored forms of a view mean the same', () => {
  const groups = {
    a: { 5: { id: 5 } },
    vids: { 9: { src: 'v.jpg' } },
    l: [null, { id_location: 1 }],
    docs: { 1: '{}' },
  };
  const rows = { ContentUploaderV2: true, 5: '{"id":5}' };
  const forms = [
    { data: JSON.stringify({ ...groups, pics: { 1: 'p.jpg' } }) },
    {
      ContentUploaderV2: {
        ...groups,
        a: rows,
        vids: { ContentUploaderV2: true, 9: '{"src":"v.jpg"}' },
        pics: { ContentUploaderV2: true, 1: 'p.jpg' },
      },
    },
  ];
  for (const form of forms) {
    values[VIEW] = form;
    whitelabel.data.hotel_data.app1 = {};
    app_view.load.start_page('app?pub=app1:::31');
    expect(whitelabel.data.hotel_data.app1.public).toEqual({ ...groups, pics: { 1: 'p.jpg', 9: 'v.jpg' } });
  }
});

test('whoever waits in vain for the database may start anew; a late answer still counts', () => {
  vi.useFakeTimers();
  app_view.getActiveAppView('app1');
  vi.advanceTimersByTime(15_000);
  expect(classic).toHaveBeenCalledTimes(1);
  values[VIEW] = record(1, 'Menu');
  put(ACTIVE, { data: 31 });
  expect(shown).toEqual(['Menu', 'drawn']);
  vi.useRealTimers();
});

test.each([
  ['whose list is still there', '<p>', []],
  ['whose list has made room for it', '', ['drawn']],
])('whoever waits in vain for a member can stay in the group, %s', (_, content, drawn) => {
  vi.useFakeTimers();
  loc = { id_location: 91 };
  document.body.innerHTML = '<div id="slider" class="swiper"><div class="swiper-wrapper"></div></div>';
  vrel.plugins.swiper.ele(true);
  vrel.plugins.swiper.new();
  $('#content').append(content);
  const held = vi.spyOn(FakeDatabase.prototype, 'get').mockReturnValue();
  vrel.whitelabel.loadSubApp('app2');
  vi.advanceTimersByTime(15_000);
  const [, , mayCancel, , , , cancelled] = classic.mock.lastCall ?? [];
  cancelled?.();
  expect([mayCancel, vrel.active.hotel(), shown]).toEqual([true, 0, drawn]);
  held.mockRestore();
  document.body.innerHTML = '';
  vi.useRealTimers();
});
