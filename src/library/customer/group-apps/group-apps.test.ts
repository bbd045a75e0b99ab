import { beforeEach, expect, test, vi } from 'vitest';
import { nextTick } from 'vue';

const { groupapp } = vrel.platforms;
const { isGroupApp, isGroupAppAndActive } = groupapp.helpers;
let isLoggedIn = false;

beforeEach(() => {
  vi.spyOn(login, 'isLoggedIn').mockImplementation(() => isLoggedIn);
  isLoggedIn = false;
  vrel.whitelabel.active = true;
  vrel.active.override_hotel = null;
  whitelabel = { connect: { uid: 'town', type: 2, public: false }, data: { settings: { global_settings: {} } } };
  return () => vi.restoreAllMocks();
});

test.each<[connect: object | undefined, isGroup: boolean, isActive: boolean]>([
  [{ type: 2, public: false }, true, true],
  [{ type: '2', public: false }, true, true],
  [{ type: 2 }, true, false],
  [{ type: 2, public: true }, true, false],
  [{ type: 1, public: false }, false, false],
  [undefined, false, false],
])('the record %o', (connect, isGroup, isActive) => {
  whitelabel.connect = connect;
  expect([isGroupApp(), isGroupAppAndActive()]).toEqual([isGroup, isActive]);
});

test('the main screen of a group gives way to a member, and to the content of a login', () => {
  vrel.active.override_hotel = 'bakery';
  expect(isGroupAppAndActive()).toBe(false);
  vrel.active.override_hotel = null;
  vrel.whitelabel.active = false;
  isLoggedIn = true;
  expect(isGroupAppAndActive()).toBe(false);
});

test('a group passes its switches on, or lets the member have its own settings', async () => {
  const group: Record<string, unknown> = { mod_chat: 1, 'social-head': '#123', qk_logo: 'group.svg' };
  whitelabel.data.settings.global_settings = group;
  const settings = () => ({ ...global_settings });
  global_settings = { qk_logo: 'member.svg' };
  vrel.play.styles(); // follows the settings, also the new ones
  groupapp.steps.set_global_settings();
  expect(settings()).toEqual({ qk_logo: 'member.svg', mod_chat: 1, 'social-head': '#123' });
  await nextTick();
  expect(document.documentElement.style.getPropertyValue('--bar')).toBe('#112233');

  group.qk_hotelgroup_useSubAppCD = 1;
  globalThis.pApi_currentData = { global_settings: { qk_logo: 'own.svg' } };
  vrel.active.override_hotel = 'bakery';
  groupapp.steps.set_global_settings();
  expect(settings()).toEqual({ qk_logo: 'own.svg' });

  vrel.whitelabel.active = false;
  localStorage.global_settings = '{"qk_logo":"stored.svg"}';
  groupapp.steps.set_global_settings();
  expect(settings()).toEqual({ qk_logo: 'stored.svg' });
});

test('the list of members loads in windows, and a folder has a page of its own', () => {
  vi.useFakeTimers();
  vi.spyOn(Element.prototype, 'clientWidth', 'get').mockReturnValue(390);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const member = (sort: number) => ({ _key: `app${sort}`, name: `App ${sort}`, sort });
  const folder = { _key: 'f1', id_category: 7, parent_id: 0, category_name: 1, sort: 0 };
  const pages: Record<string, any[]> = {
    'page-0': [folder, ...Array.from({ length: 119 }, (_, index) => member(index + 1))],
    'page-7': [member(500)],
  };
  const asked: string[] = [];
  vrel.firebase.database = class {
    expose = () => this;
    getWithLimitations(path: string, _field: string, start: any, count: number, callback: (...reply: any[]) => void) {
      const page = pages[path.split('/').pop() ?? ''];
      const from = typeof start === 'object' ? page.indexOf(start) + 1 : 0;
      const rows = page.slice(from, from + count);
      asked.push(`${path} ${from}`);
      callback('', rows, null, rows[rows.length - 1] ?? 'zero');
    }
  } as any;
  vrel.whitelabel.local.save = vi.fn();
  document.body.innerHTML = '<div id="slider" class="swiper"><div class="swiper-wrapper"></div></div>';
  vrel.plugins.swiper.ele(true);

  const list = new groupapp.steps.init();
  const shown = () => vrel.plugins.swiper.getActive().find('#content > [data-id]').length;
  const counts = [shown()];
  for (const _window of [2, 3, 4]) {
    list.lazy?.load();
    counts.push(shown());
  }
  expect(counts).toEqual([50, 100, 120, 120]);
  expect(asked).toEqual([
    'group_data/town/pages/page-0 0',
    'group_data/town/pages/page-0 50',
    'group_data/town/pages/page-0 100',
    'group_data/town/pages/page-0 120',
  ]);

  list.setPage(7);
  list.init();
  expect([shown(), vrel.active.page]).toEqual([1, 7]);
  list.setParent();
  expect(list.page).toBe(0);
  vi.useRealTimers();
});
