import { beforeEach, expect, test, vi } from 'vitest';

declare let global_settings: Record<string, any>;

const setActive = vi.fn();

beforeEach(() => {
  document.body.innerHTML = '';
  window.$KESTO_EXTEND_TEMPLATES = {};
  window.$KESTO_EXTEND_PROFILE_PAGE = {};
  globalThis.global_settings = { mobile_basket_color: 'orange' };
  vrel.play.methods.bars._all = { ...vrel.play.methods.bars._all, setActive };
  vi.clearAllMocks();
});

/** Draws the bar as the renderer does, and makes it live. */
function show(bar: 'bars' | 'headers'): HTMLElement {
  const parts = ['menu_container', 'logo_container', 'icon_container'].map((name) => `<p data-designer="${name}"></p>`);
  let element = $(`<div>${bar === 'headers' ? parts.join('') : ''}</div>`).appendTo(document.body);
  for (const extend of Object.values(window.$KESTO_EXTEND_TEMPLATES?.mobile?.[bar] ?? {}))
    element = extend(element, {});
  const methods = Object.assign(
    { getWidth: () => '' },
    vrel.play.methods._all,
    ...Object.values(vrel.play.methods[bar]),
  );
  vrel.vue.new(element, { global_settings }, methods);
  return element[0];
}

/** The places at which the entry can be seen now. */
function places(name: string): string[] {
  const isSeen = (entry: Element | null) => entry && !entry.matches('.displayNone, .requiresAuth');
  return [
    isSeen(show('bars').querySelector(`[data-designer="bar_${name}"]`)) && 'bar',
    isSeen(show('headers').querySelector(`[data-designer="header_${name}"]`)) && 'header',
    window.$KESTO_EXTEND_PROFILE_PAGE?.[name].condition?.() === true && 'profile',
  ].filter((place) => typeof place === 'string');
}

type Options = Parameters<typeof kesto_extend_bottom_top_profile>[7];
const tips = (
  options?: Options,
  realUserOnly = false,
  needsAccess = false,
  condition?: () => boolean,
  click = vi.fn(),
) => {
  kesto_extend_bottom_top_profile('tips', 'ion-cash', 'Tips', realUserOnly, needsAccess, condition, click, options);
  return click;
};

const fails = (): never => {
  throw new Error('no tips today');
};

test('the entry shows where the owner wants it', () => {
  tips();
  expect(places('tips')).toEqual(['profile']);
  global_settings.tips_mobile_access_type = '{"type":"bottom_bar"}';
  expect(places('tips')).toEqual(['bar']);
  global_settings.tips_mobile_access_type = '{"type":"top_bar","tips_top_bar_side":"middle"}';
  expect(places('tips')).toEqual(['header']);
  expect(show('headers').querySelector('[data-designer="logo_container"]')?.textContent).toBe('Tips');
});

test.each<[title: string, arrange: () => void, place: string[]]>([
  ['unset access', () => tips({ defaultType: 'bottom_bar' }, false, true), []],
  ['a refusing plug-in', () => tips({ defaultType: 'bottom_bar' }, false, false, () => 1 as unknown as boolean), []],
  ['a failing plug-in', () => tips({ defaultType: 'bottom_bar' }, false, false, fails), []],
  ['a guest where a customer is asked for', () => tips({ defaultType: 'bottom_bar' }, true), []],
  ['visibility rules in a bar', () => tips({ defaultType: 'top_bar', requiresAuth: { requires_auth: 1 } }), []],
  ['visibility rules on the profile page', () => tips({ requiresAuth: '{"requires_auth":1}' }), []],
  ['rules that are met', () => tips({ defaultType: 'top_bar', requiresAuth: { requires_auth: 0 } }), ['header']],
])('%s', (_title, arrange, expected) => {
  arrange();
  expect(places('tips')).toEqual(expected);
});

test('a name that code could not write costs no entry its words', () => {
  const click = vi.fn();
  kesto_extend_bottom_top_profile('2-go', 'ion-bag', 'To go', false, false, null, click, { defaultType: 'bottom_bar' });
  const bar = show('bars');
  expect([bar.textContent, places('2-go')]).toEqual(['To go', ['bar']]);
  bar.querySelector<HTMLElement>('[data-designer="bar_2-go"]')?.click();
  expect(click).toHaveBeenCalledTimes(1);
});

test('title, icon, colour and counter follow the settings', () => {
  let count = 2;
  tips({ defaultType: 'bottom_bar', counter: true, counterFunction: () => count, counterCondition: () => count > 0 });
  const find = (bar: HTMLElement, part: string) => bar.querySelector<HTMLElement>(`[data-designer="tips_${part}"]`);
  const first = show('bars');
  expect(find(first, 'icon')?.style.color).toBe('var(--on-bar)');
  expect(find(first, 'counter')?.textContent).toBe('2');

  count = 0;
  global_settings.tips_color = 'red';
  global_settings.tips_mobile_access_type = JSON.stringify({
    tips_icon: 'kesto-icon kesto-icon-cash',
    tips_custom_title: 1,
    tips_title: { en: 'Thank the kitchen' },
  });
  const second = show('bars');
  expect(find(second, 'text')?.textContent).toBe('Thank the kitchen');
  expect(find(second, 'icon')?.style).toMatchObject({ color: '', backgroundColor: 'red' });
  expect(find(second, 'counter')?.className).toBe('hidden');

  global_settings.tips_mobile_access_type = '{"tips_use_image":1,"tips_image":"/tip jar.png"}';
  expect(find(show('bars'), 'icon_image')?.style.backgroundImage).toContain('/tip jar.png');
});

test('a second tap on a bar entry closes what the first one opened', () => {
  const open = (name: string) => vrel.modal.new(name).attr('data-social-bar', name);
  const click = tips(
    { defaultType: 'bottom_bar' },
    false,
    false,
    undefined,
    vi.fn(() => void open('tips')),
  );
  open('profile');
  open('social');
  const entry = show('bars').querySelector<HTMLElement>('[data-designer="bar_tips"]');
  entry?.click();
  expect(click.mock.calls[0][0][0]).toBe(entry);
  const shown = () =>
    $('.vrelModal')
      .get()
      .map((dialog) => dialog.dataset.socialBar);
  expect(shown()).toEqual(['tips']);
  entry?.click();
  expect(shown()).toEqual([]);
  expect(click).toHaveBeenCalledTimes(1);
  expect(setActive).toHaveBeenCalledWith('tips');
});
