import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const getContent = vi.fn();
const refresh = vi.fn();
const close = vi.fn();
const { storage } = vrel;

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  localStorage.clear();
  history.replaceState(null, '', '/');
  languages.activeLang = 'en';
  app.station_enabled = false;
  [qk_languages, qk_startLang, qk_disabledLangs] = ['de,en,fr,', '', ''];
  vi.spyOn(sidebar, 'set').mockReturnValue();
  login.isLoggedIn = () => false;
  Object.assign(vrel.app, {
    isPublicViewActive: () => false,
    isWhiteLabelActive: () => false,
    backend_user_types: { getContent },
  });
  Object.assign(vrel, {
    platforms: { mobile: { helpers: { refresh } } },
    modal: { new: (_title: string, content: JQuery) => $('<div>').append(content), close },
  });
  Object.assign(vrel.plugins, { swiper: { delete_all: vi.fn() } });
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('a change by the user is remembered as the own choice and renews the content; one by the start is not', () => {
  language.change('ar', true);
  expect([languages.activeLang, storage.get('lang'), storage.get('user_lang')]).toEqual(['ar', 'ar', 'ar']);
  expect(document.body.className).toBe('RTL');
  expect(storage.get('localUser.lang_set')).toBe('');
  expect(refresh).not.toHaveBeenCalled();
  language.change('de');
  expect(document.body.className).toBe('');
  expect(storage.get('localUser.lang_set')).toBe('de');
  expect(refresh).toHaveBeenCalledTimes(1);
  expect(getContent).not.toHaveBeenCalled();
});

test.each([
  ['staff', true, false, 0],
  ['a logged-in guest', false, true, 1],
])('%s also gets the texts of the servers', (_who, station, loggedIn, removedPages) => {
  app.station_enabled = station;
  login.isLoggedIn = () => loggedIn;
  language.change('fr');
  expect(getContent).toHaveBeenCalledWith(false, false, undefined, undefined, true);
  expect(vrel.plugins.swiper.delete_all).toHaveBeenCalledTimes(removedPages);
  loader.stop();
});

interface Start {
  chosen?: string;
  link?: string;
  appStart?: string;
  browser?: string;
  station?: boolean;
  userLang?: string;
  active?: string;
  offered?: string;
}
test.each<[why: string, start: Start, expected: string]>([
  ['the own choice comes first', { chosen: 'fr', link: 'de', appStart: 'de' }, 'fr'],
  ['a choice that is not offered is passed over', { chosen: 'it', appStart: 'de' }, 'de'],
  ['a link may ask for any language', { link: 'it', appStart: 'de' }, 'it'],
  ['a link may name the country too', { link: 'de-CH', appStart: 'fr' }, 'de'],
  ['in either way to write it', { link: 'de_AT', appStart: 'fr' }, 'de'],
  ['but not for something else', { link: 'de%0Ax', appStart: 'fr' }, 'fr'],
  ['nor for nothing', { link: '', browser: 'de-CH' }, 'de'],
  ['a browser may ask only for what is offered', { browser: 'it-CH' }, 'en'],
  ['nor does it do so at a further visit', { browser: 'it-CH', active: 'it' }, 'en'],
  ['English stays also where it is not offered', { browser: 'it-CH', offered: 'de,fr' }, 'en'],
  ['blanks in the list hide no language', { browser: 'fr-CH', offered: 'en, de, fr' }, 'fr'],
  ['Chinese comes in the script of its reader', { browser: 'zh-Hant-HK', offered: 'zh_CN,zh_TW' }, 'zh_TW'],
  ['Portuguese in that of the country', { browser: 'pt-PT', offered: 'pt-BR,pt-PT' }, 'pt-PT'],
  ["another country's comes before English", { browser: 'zh-SG', offered: 'zh_,zh_CN' }, 'zh_CN'],
  ['nothing changes while it is unknown what is offered', { browser: 'it-CH', active: 'it', offered: '' }, 'it'],
  ['a station keeps the language of its user', { station: true, userLang: 'de', appStart: 'fr' }, 'de'],
  ['and else speaks English', { station: true, appStart: 'fr' }, 'en'],
])('at the start %s', (_why, start, expected) => {
  const { chosen, link, appStart = '', browser = 'sv', station = false, userLang } = start;
  languages.activeLang = start.active ?? 'en';
  qk_languages = start.offered ?? qk_languages;
  if (chosen) storage.set('localUser.lang_set', chosen);
  if (userLang) storage.set('user_lang', userLang);
  if (link !== undefined) history.replaceState(null, '', `/?lang=${link}`);
  vi.spyOn(navigator, 'language', 'get').mockReturnValue(browser);
  qk_startLang = appStart;
  app.station_enabled = station;
  lang_unsetted = false;
  language.autoSet();
  expect([languages.activeLang, lang_unsetted]).toEqual([expected, !userLang]);
});

test('a browser that asks for what is not offered leaves no trace', () => {
  vi.spyOn(navigator, 'language', 'get').mockReturnValue('it-CH');
  language.autoSet();
  expect([languages.activeLang, localStorage.length]).toEqual(['en', 0]);
});

test('the dialog offers what the app speaks, and applies the choice', () => {
  qk_languages = 'de,en,xx,it,fr,zh_CN,';
  qk_disabledLangs = 'it';
  const applied = vi.fn();
  const rows = language.modal(true, applied).find('[data-lang]');
  expect(rows.get().map((row) => [row.textContent, row.querySelector('i')?.className])).toEqual([
    ['GermanDeutsch', 'ion-ios-circle-outline'],
    ['English', icon.checkbox_circle_checked],
    ['FrenchFrançais', 'ion-ios-circle-outline'],
    ['Chinese (Simplified)中文（中国）', 'ion-ios-circle-outline'],
  ]);
  rows.first().trigger('click');
  expect(storage.get('localUser.lang_set')).toBe('de');
  vi.advanceTimersByTime(100);
  expect(languages.activeLang).toBe('de');
  expect(refresh).not.toHaveBeenCalled();
  expect(applied).toHaveBeenCalled();
  expect(close).toHaveBeenCalled();
});

test('accounts belong to one app', () => {
  expect(getDomain()).toBe('.com.vrelhaven.demo');
  globalThis.isDeviceApp = true; // a shell that doesn't tell its package
  expect(getDomain()).toBe('.com.vrelhaven.preview');
  globalThis.isDeviceApp = false;
});
