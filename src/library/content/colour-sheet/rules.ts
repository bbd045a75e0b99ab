import { type Colour, readable, writeColour } from '../../../pure/colours';
import { parseJson } from '../../../pure/json';
import { isUnset } from '../../../pure/nothing';
import { registered } from '../../../pure/registry';
import type { Settings } from '../../../types/settings';
import { storage } from '../../core/storage';
import { parseColour } from '../../ui/read-colour';
import { colourTokens, embedded, textOn } from '../../ui/tokens';
import { pageStyle } from '../page-style';
import { gradientRule, rule } from './rule';

export function writeLogin(settings: Settings): string[] {
  const popup = '.PopUp.login-popup';
  if (isUnset(settings['popup-login'])) return [];
  return [
    ...gradientRule(popup, settings['popup-login']),
    ...rule(`${popup} .scan-qr, ${popup} .btn-manually, ${popup} i.closeBtn > i`, { color: settings['popup-login-f'] }),
  ];
}

/** Both lie on each other, so a colour that lets something through would count twice. */
export function writePage(settings: Settings): string[] {
  const colour = parseColour(settings.background);
  const background = colour ? writeColour(colour) : settings.background;
  return rule('#content:not(.splashed),body', { background, 'background-color': background });
}

export function writeGradient(settings: Settings): string[] {
  const selector = '.gradient-bg,i.station-i,.button-star';
  return [...gradientRule(selector, settings['gradient-bg']), ...rule(selector, { color: settings['gradient-bg-f'] })];
}

/** Where the app's font counts. Its dialogs and bars take it from the custom property. */
const WITH_FONT = [
  '.kesto-iphone:not(.global-font-disabled)',
  'body[data-platform="mobile"] #main',
  'body[data-platform="mobile"] [data-designer-group]',
  'body[data-platform="mobile"] .quicksand',
  '[data-designer="kesto-htmlgen-container"]',
];

export function writeFont({ mobile_font }: Settings): string[] {
  const { family } = parseJson(mobile_font);
  const fonts = isUnset(family) ? '' : `${JSON.stringify(String(family))}, var(--system-font)`;
  document.documentElement.style.setProperty('--font', fonts);
  if (!fonts) return [];
  vrel.try(() => pageStyle.font(family, 'global-settings-mobile-font'));
  const selectors = isWithoutFont() ? WITH_FONT : [...WITH_FONT, 'body[data-platform="station"]'];
  return rule(selectors.join(', '), { 'font-family': fonts });
}

/** A plug-in may keep its kind of station to the device's own font. */
export const isWithoutFont = (): boolean =>
  registered('$KESTO_UNREGISTER_FONT', parseJson(storage.get('app')).station_type) === true;

/** A colour that suits a star or a box may be too pale for the words beside it. */
function asWord(chosen: unknown, settings: Settings): string | undefined {
  const colour = parseColour(chosen);
  if (!colour) return undefined;
  const { '--surface': surface, '--ground': ground } = colourTokens({ ...settings, ...embedded });
  const papers = [surface, ground].map((paper) => parseColour(paper) as Colour);
  return writeColour(papers.reduce((word, paper) => readable(word, paper, 4.5), colour));
}

export function writeIcons(settings: Settings): string[] {
  for (const name of ['times', 'check', 'load'] as const) {
    const colour = `icon-${name}-c` as const;
    if (!isUnset(settings[colour]) && !icon[name].includes(colour)) icon[name] += ` ${colour}`;
  }
  const article = '.kesto-element-articles';
  const average = `${article} span[data-designer='rating_average']`;
  const star = settings['icon-star-c'];
  const ring = settings['icon-load-c'] || settings.mobile_done_color;
  return [
    // A design may give its stars another colour.
    ...[
      ...rule(average, { color: asWord(star, settings) }),
      // An intro slide has a ground of its own.
      ...rule(`${article} i[data-designer='rating_star'], .splashed ${average}`, { color: star }),
    ].map((written) => written.replace(' !important', '')),
    ...rule('.icon-times-c', { color: settings['icon-times-c'] }),
    ...rule('.icon-check-c', { color: settings['icon-check-c'] }),
    ...rule('.lds-dual-ring div', { 'border-color': ring && `${ring} transparent ${ring} transparent` }),
  ];
}

const INPUTS = ['text', 'password', 'email', 'url', 'time', 'date', 'datetime-local', 'tel', 'number', 'search'];

export function writeFields(settings: Settings): string[] {
  const fields = [...INPUTS.map((type) => `input[type=${type}]`), 'textarea.materialize-textarea', '.PopUp textarea'];
  const checked = settings['color-checkbox-checked'];
  const ground = parseColour(checked);
  const label = ".todo input[type='checkbox']:checked + label";
  return [
    ...rule(fields.join(', '), { 'border-color': settings['color-input-border'] }),
    ...rule(`${label}, ${label}>span`, { color: asWord(checked, settings) }),
    // Plug-ins may draw the box before its words. The app's own would be gone without a colour.
    ...Object.entries({ '': ground && checked, '+label:before': checked }).flatMap(([drawn, colour]) =>
      rule(`[type='checkbox']:checked${drawn}`, {
        background: colour,
        'border-color': colour,
        'border-bottom-color': colour,
      }),
    ),
    ...rule("[type='checkbox']:checked::before", { background: ground && writeColour(textOn(ground)) }),
  ];
}

export function writeDialogs(settings: Settings): string[] {
  const account = (action: 'login' | 'register'): string[] => {
    const ground = settings[`button-social_${action}_btn`];
    return rule(`.vrelModal.social a.kesto-btn.button-social_${action}_btn`, {
      'background-color': ground,
      background: ground,
      color: settings[`button-social_${action}_btn-f`],
    });
  };
  const popup = 'div.PopUp:not(.social)';
  return [
    ...account('login'),
    ...account('register'),
    ...rule('.vrelModal.social.social-splash .vrelModal-button-close::after', {
      color: settings['social-splash-bg-mobile-close'],
    }),
    ...rule(`${popup} div.title,div.subheader h2`, { 'background-color': settings['color-popup-title'] }),
    ...rule(`${popup} div.title *,div.subheader h2`, { color: settings['color-popup-title-f'] }),
    ...rule(`${popup} i.closeBtn > i,div.subheader i.closeBtn > i`, { color: settings['color-popup-close'] }),
  ];
}
