import { BLACK, type Colour, contrast, faded, isDark, mix, readable, WHITE, writeColour } from '../../pure/colours';
import { parseColour, readColour } from './read-colour';

type Settings = Record<string, any>;

/** What an app looks like that chose no colours. */
const MAIN = '#0f3d4c';
const ACCENT = '#f2b04a';
const ACTIONS = { go: ['green', '#1f7a5a'], calm: ['blue', '#12506a'], stop: ['red', '#b3372f'] };
const DARK_TEXT: Colour = [16, 24, 28];

/** Works the colours of all screens out of the few that a business chooses. Text always stays readable on its ground. */
export function colourTokens(settings: Settings, isStation = false): Record<string, string> {
  const setting = (name: string, otherwise: string): Colour =>
    parseColour(settings[name]) ?? (parseColour(otherwise) as Colour);
  const main = setting('mobile_color', MAIN);
  const bar = setting('social-head', writeColour(main));
  const chosenGround = isStation ? undefined : parseColour(settings.background);
  const ground = chosenGround ?? mix(WHITE, main, isStation ? 0.09 : 0.04);
  const dark = isDark(ground);
  // A strong red is dark, but not by much: white must be readable on what is a little lighter.
  const surface = dark ? readable(mix(ground, WHITE, 0.09), WHITE, 4.6) : mix(ground, WHITE, 0.85);
  const ink = dark ? readable(mix(WHITE, main, 0.1), surface, 4.5) : readable(main, ground, 9);
  const harder = dark ? surface : ground; // to read on
  const accent = setting('mobile_basket_color', ACCENT);

  const colours: Record<string, Colour> = {
    main,
    'on-main': textOn(main, settings.mobile_done_color),
    bar,
    'on-bar': textOn(bar, settings['social-head-icons']),
    ground,
    surface,
    ink,
    soft: faded(ink, harder, 5),
    edge: faded(ink, ground, 3),
    line: mix(ground, ink, 0.16),
    tint: mix(surface, main, 0.07),
    accent,
    'on-accent': textOn(accent),
    'accent-tint': mix(surface, accent, 0.3),
    'main-word': readable(main, surface, 4.5),
  };
  for (const [name, [button, otherwise]] of Object.entries(ACTIONS)) {
    const chosen = chosenForButton(settings, button);
    const colour = parseColour(chosen.ground, surface) ?? (parseColour(otherwise) as Colour);
    colours[name] = colour;
    colours[`on-${name}`] = textOn(colour, chosen.text);
    colours[`${name}-word`] = readable(colour, surface, 4.5);
  }
  colours.focus = colours['calm-word'];
  colours.halo = mix(ground, colours.focus, 0.4);

  const tokens = Object.entries(colours).map(([name, colour]) => [`--${name}`, writeColour(colour)]);
  // White cards and buttons on a white page have a line around them.
  const edgeOf = (name: string, edge: string): [string, string] => {
    const isLost = [ground, surface].some((below) => below !== colours[name] && contrast(colours[name], below) < 1.05);
    return [`--${name}-edge`, isLost ? writeColour(colours[edge]) : 'transparent'];
  };
  const edges = [edgeOf('surface', 'line'), ...Object.keys(ACTIONS).map((name) => edgeOf(name, 'edge'))];
  return {
    ...Object.fromEntries([...tokens, ...edges]),
    'color-scheme': dark ? 'dark' : 'light', // for what the browser draws itself
    // Shadows and the veil need a share of a colour, which older web views can't work out by themselves.
    '--shade': (dark ? BLACK : ink).map(Math.round).join(', '),
  };
}

/** What a business chose for the buttons of a colour. Green and blue have newer settings, which win. */
export function chosenForButton(settings: Settings, colour: string): { ground?: string; text?: string } {
  return {
    ground: settings[`button_${colour}_background`] || settings[`button-${colour}`],
    text: settings[`button_${colour}_font_color`] || settings[`button-${colour}-f`],
  };
}

/** An embedded app takes the ground of the page around it, on which its words must be readable too. */
export const embedded: { background?: string } = {};

/** Recolours the page. */
export function applyTokens(settings: Settings, isStation?: boolean): Record<string, string> {
  const tokens = colourTokens({ ...settings, ...embedded }, isStation);
  wearTokens(tokens);
  return tokens;
}

export function wearTokens(tokens: Record<string, string>): void {
  for (const [name, value] of Object.entries(tokens)) document.documentElement.style.setProperty(name, value);
}

/** Whether the page has its colours already. */
export const wearsTokens = (): boolean => !!document.documentElement.style.getPropertyValue('--ground');

/** The app's colour of that name if it can be read on the ground, else the first that can. What shines through has none. */
export function wordsOn(ground: unknown, name: string): string | undefined {
  const { colour, opacity } = readColour(ground) ?? {};
  const usual = document.documentElement.style.getPropertyValue(name);
  return colour && opacity === 1 ? writeColour(textOn(colour, usual)) : undefined;
}

/** The business's own text colour if it can be read, else the first that can. */
export function textOn(ground: Colour, chosen?: unknown): Colour {
  const colours = [parseColour(chosen, ground) ?? WHITE, WHITE, DARK_TEXT];
  return colours.find((colour) => contrast(colour, ground) >= 4.5) ?? BLACK;
}
