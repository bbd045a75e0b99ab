/** Red, green and blue, each from 0 to 255. */
export type Colour = readonly [number, number, number];

export const WHITE: Colour = [255, 255, 255];
export const BLACK: Colour = [0, 0, 0];

export function writeColour(colour: Colour): string {
  return `#${colour.map((part) => Math.round(part).toString(16).padStart(2, '0')).join('')}`;
}

/** `colour` with a share of another one, from 0 to 1. */
export function mix(colour: Colour, other: Colour, share: number): Colour {
  const part = (i: 0 | 1 | 2): number => colour[i] + (other[i] - colour[i]) * share;
  return [part(0), part(1), part(2)];
}

/** How well two colours stand apart: from 1 to 21; text wants 4.5. */
export function contrast(one: Colour, other: Colour): number {
  const [light, dark] = [luminance(one), luminance(other)].sort((a, b) => b - a);
  return (light + 0.05) / (dark + 0.05);
}

export const isDark = (colour: Colour): boolean => luminance(colour) < 0.18;

/** The colour itself, moved towards black or white just as far as it takes to reach the contrast on the ground. */
export function readable(colour: Colour, ground: Colour, wanted: number): Colour {
  const end = isDark(ground) ? WHITE : BLACK;
  let share = 0;
  while (share < 1 && contrast(mix(colour, end, share), ground) < wanted) share += 0.04;
  return mix(colour, end, Math.min(share, 1));
}

/** The colour faded into the ground as far as the contrast allows. */
export function faded(colour: Colour, ground: Colour, wanted: number): Colour {
  let share = 0;
  while (share < 0.96 && contrast(mix(colour, ground, share + 0.04), ground) >= wanted) share += 0.04;
  return mix(colour, ground, share);
}

function luminance(colour: Colour): number {
  const [red, green, blue] = colour.map((part) => {
    const share = part / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}
