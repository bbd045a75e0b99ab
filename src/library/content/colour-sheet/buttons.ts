import { isUnset } from '../../../pure/nothing';
import { rule } from './rule';

type Settings = Record<string, any>;

/** Class of the colour, then the settings of ground and text. Older settings come first. */
const PAIRS = [
  ...['blue', 'new-blue', 'green', 'red', 'dark', 'grey', 'yellow'].map((colour) => {
    const setting = `button-${colour.replace('new-', '')}`;
    return [colour, setting, `${setting}-f`];
  }),
  ['green', 'button_green_background', 'button_green_font_color'],
  ['blue', 'button_blue_background', 'button_blue_font_color'],
  ['new-blue', 'button_blue_background', 'button_blue_font_color'],
];

/** What messages of a colour are about. */
const MEANINGS: Record<string, string> = { blue: 'info', green: 'success', red: 'danger' };

const DIALOG_FOOTER = "body[data-platform='mobile'] div.vrel-modal-footer";

export function writeButtons(settings: Settings): string[] {
  const active = "body[data-platform='mobile'] .button-active";
  document.body.classList.toggle('INVERTED_BUTTONS', Number(settings.invert_buttons) !== 1);
  return [
    ...PAIRS.flatMap(([colour, ground, text]) => ofColour(colour, settings[ground], settings[text])),
    ...rule(active, { color: settings['button-blue'] }),
    ...rule(`${active} i.kesto-icon`, { background: settings['button-blue'] }),
  ];
}

function ofColour(colour: string, ground: unknown, text: unknown): string[] {
  const plain = { 'background-color': ground, color: text };
  // Among articles and at the foot of phones a filled button would shout: the word has the colour.
  const reversed = { color: ground, 'background-color': text };
  const button = `.button-${colour}`;
  const inverse = `.button-f-${colour}`;
  const inArticle = "div[data-designer='button_container']";
  const atFoot = ['div.footer', 'div.popup-btns', 'div.vrelModal div.vrel-modal-footer'];
  const onPhones = rule(atFoot.map((foot) => `${foot} ${button}`).join(', '), reversed);
  return [
    ...rule(button, plain),
    ...rule(inverse, reversed),
    ...rule(`${inArticle} ${button}, ${inArticle} ${inverse}`, reversed),
    ...onPhones.map((written) => `@media (max-width: 479px) { ${written} }`),
    ...rule(`.color-${colour}, .error-${colour}`, { color: ground }),
    ...messages(MEANINGS[colour], ground, text),
    ...(colour === 'green' ? businessColour(ground, text) : []),
  ];
}

function messages(meaning: string | undefined, ground: unknown, text: unknown): string[] {
  if (!meaning) return [];
  return [
    ...rule(`.alert-${meaning}`, { color: text, 'background-color': ground }),
    ...rule(`.${meaning}`, { color: ground }),
    ...rule(`${DIALOG_FOOTER} .alert-${meaning}`, { color: ground }),
  ];
}

/** Green stands for the business itself. */
function businessColour(ground: unknown, text: unknown): string[] {
  const alerts = ['.alert-kesto', '.alert-kesto-2'];
  const all = [...alerts, ...alerts.map((alert) => `${DIALOG_FOOTER} ${alert}`)].join(', ');
  if (isUnset(ground)) return rule(all, { color: text });
  document.documentElement.style.setProperty('--color-main2', String(ground));
  return [
    ...rule(all, { color: text, background: ground }),
    ...rule('.gradient-text', { 'background-image': `linear-gradient(-32deg, ${ground}, ${ground})` }),
  ];
}
