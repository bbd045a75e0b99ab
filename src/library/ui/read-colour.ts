import { type Colour, mix, WHITE } from '../../pure/colours';
import { own } from '../../pure/own';

interface Reading {
  colour: Colour;
  /** From 0, where nothing of it is seen, to 1. */
  opacity: number;
}

/** For a name the browser must work out the page's styles, so each text is read once. */
const readings = new Map<string, Reading | undefined>();

/** What is seen of a colour on the one below it. With none given that is white, and what is wholly transparent is no colour. */
export function parseColour(text: unknown, below?: Colour): Colour | undefined {
  const reading = readColour(text);
  return reading && (below || reading.opacity) ? mix(below ?? WHITE, reading.colour, reading.opacity) : undefined;
}

/** Reads a colour in any spelling that the browser knows. */
export function readColour(given: unknown): Reading | undefined {
  const text = fromPalette(String(given ?? ''));
  if (text.includes('var(')) return readAnew(text);
  if (!readings.has(text)) readings.set(text, readAnew(text));
  return readings.get(text);
}

/** A business may have a palette, whose colours it names as variables. */
export const fromPalette = (text: string): string =>
  own(globalThis.$KESTO_COLOR_PICKER_INDEX, /var\(--color-picker-([^)]*)\)/.exec(text)?.[1] ?? '') ?? text;

function readAnew(text: string): Reading | undefined {
  const probe = document.createElement('i');
  probe.style.backgroundColor = text;
  const written = probe.style.backgroundColor;
  if (!written || written.startsWith('rgb')) return readNumbers(written);

  // Names and variables become numbers only in the page, and newer spellings when they are mixed.
  document.head.append(probe);
  const { backgroundColor } = getComputedStyle(probe);
  if (!backgroundColor.startsWith('rgb'))
    probe.style.backgroundColor = `color-mix(in srgb, ${backgroundColor}, ${backgroundColor})`;
  const reading = readNumbers(getComputedStyle(probe).backgroundColor);
  probe.remove();
  return reading;
}

/** Reads `rgb(27, 27, 27)`, `rgba(27, 27, 27, 0.5)`, and `color(srgb 0.1 0.1 0.1 / 0.5)`. */
function readNumbers(text: string): Reading | undefined {
  const [, form, numbers] = /^(rgb|color\(srgb)(.*)/.exec(text) ?? [];
  if (!form) return undefined;
  const [red, green, blue, opacity = 1] = (numbers.match(/-?[\d.]+(e-\d+)?/g) ?? []).map(Number);
  const part = (value: number): number => (form === 'rgb' ? value : Math.min(Math.max(value, 0), 1) * 255);
  return { colour: [part(red), part(green), part(blue)], opacity };
}
