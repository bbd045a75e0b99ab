import { type Colour, isDark, readable, writeColour } from '../../../pure/colours';
import { isUnset } from '../../../pure/nothing';
import type { Settings } from '../../../types/settings';
import { parseColour } from '../../ui/read-colour';
import { chosenForButton, colourTokens, textOn } from '../../ui/tokens';
import { rule } from './rule';

/** The colour classes, each with the token that is its ground as long as the business chooses none. */
const USUAL = {
  blue: 'calm',
  'new-blue': 'calm',
  green: 'go',
  red: 'stop',
  dark: 'ink',
  grey: 'tint',
  yellow: 'accent',
};

interface Look {
  ground?: string;
  /** On that ground. */
  text?: string;
  /** The other way round: the text's colour as the ground, and the ground's as a word that can be read there. */
  paper?: string;
  reversed?: string;
  /** The ground's colour as that of a word on the page. */
  word?: string;
}

/** What messages of a colour are about. */
const MEANINGS: Record<string, string> = { blue: 'info', green: 'success', red: 'danger' };

/**
 * It is drawn in its ground. There a colour must be as readable as in a word, save in the circles that offer a choice of
 * colours. Designs and plug-ins still win.
 */
const PICTURE = ":where([class*='kesto-icon']:not(.kesto-icon-circle-2))";

const DIALOG_FOOTER = "body[data-platform='mobile'] div.vrel-modal-footer";

export function writeButtons(settings: Settings): string[] {
  const tokens = colourTokens(settings);
  const lookOf = (colour: string, usual: string): Look => {
    const chosen = chosenForButton(settings, colour.replace('new-', ''));
    const look = madeReadable(chosen, tokens[`--${usual}`], tokens['--surface']);
    // As a token it stays readable also in a dialog with a ground of its own.
    const word = `--${usual}-word`;
    return look.word && word in tokens ? { ...look, word: `var(${word})` } : look;
  };
  const active = "body[data-platform='mobile'] .button-active";
  const { word } = lookOf('blue', USUAL.blue);
  document.body.classList.toggle('INVERTED_BUTTONS', Number(settings.invert_buttons) !== 1);
  return [
    ...Object.entries(USUAL).flatMap(([colour, usual]) => ofColour(colour, lookOf(colour, usual))),
    ...rule(active, { color: word }),
    ...rule(`${active} i.kesto-icon`, { background: word }),
  ];
}

/** These rules win over the tokens, so they must keep words as readable. */
function madeReadable({ ground, text }: Look, usualGround: string, page: string): Look {
  const surface = parseColour(page) as Colour;
  const chosen = parseColour(ground, surface);
  if (!chosen && !text) return {};
  const colour = chosen ?? (parseColour(usualGround) as Colour);
  const shown = textOn(colour, text);
  // On a bright colour a light text gives way to a dark one, which would turn the reversed button black.
  const paper = isDark(shown) ? (parseColour(text, colour) ?? surface) : shown;
  return {
    ground: chosen && writeColour(chosen),
    text: writeColour(shown),
    paper: writeColour(paper),
    reversed: writeColour(readable(colour, paper, 4.5)),
    word: chosen && writeColour(readable(chosen, surface, 4.5)),
  };
}

function ofColour(colour: string, look: Look): string[] {
  const { ground, text, word } = look;
  const plain = { 'background-color': ground, color: text };
  // Among articles and at the foot of phones a filled button would shout: the word has the colour.
  const reversed = { color: look.reversed, 'background-color': look.paper };
  const button = `.button-${colour}`;
  const inverse = `.button-f-${colour}`;
  const inArticle = "div[data-designer='button_container']";
  const atFoot = ['div.footer', 'div.popup-btns', 'div.vrelModal div.vrel-modal-footer'];
  const onPhones = rule(atFoot.map((foot) => `${foot} ${button}`).join(', '), reversed);
  return [
    ...rule(button, plain),
    ...rule(inverse, reversed),
    ...rule(PICTURE + button, { 'background-color': word }),
    ...rule(`${inArticle} ${button}, ${inArticle} ${inverse}`, reversed),
    ...onPhones.map((written) => `@media (max-width: 479px) { ${written} }`),
    ...rule(`.color-${colour}, .error-${colour}`, { color: word }),
    ...messages(MEANINGS[colour], look),
    ...(colour === 'green' ? businessColour(look) : []),
  ];
}

function messages(meaning: string | undefined, { ground, text, paper, reversed, word }: Look): string[] {
  if (!meaning) return [];
  return [
    ...rule(`.alert-${meaning}`, { color: text, 'background-color': ground }),
    ...rule(`.${meaning}`, { color: word }),
    ...rule(`${DIALOG_FOOTER} .alert-${meaning}`, { color: reversed, 'background-color': paper }),
  ];
}

/** Green stands for the business itself. */
function businessColour({ ground, text, word }: Look): string[] {
  const alerts = ['.alert-kesto', '.alert-kesto-2'];
  const all = [...alerts, ...alerts.map((alert) => `${DIALOG_FOOTER} ${alert}`)].join(', ');
  if (isUnset(ground)) return rule(all, { color: text });
  document.documentElement.style.setProperty('--color-main2', String(ground));
  return [
    ...rule(all, { color: text, background: ground }),
    ...rule(`${PICTURE}.alert-kesto-2`, { 'background-color': word }),
    ...rule('.gradient-text', { 'background-image': `linear-gradient(-32deg, ${ground}, ${ground})` }),
  ];
}
