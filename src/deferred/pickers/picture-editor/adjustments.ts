/** Red, green, blue and opacity, line by line. What is written is rounded and kept between 0 and 255 by itself. */
export interface Pixels {
  data: Uint8ClampedArray;
  width: number;
  height: number;
}

/** `scale` is the size of these pixels' picture beside the whole one: what reaches over pixels shrinks with it. */
type Adjust = (pixels: Pixels, amount: number, scale: number) => void;

/** How much each of red, green and blue gives to each of them. */
type Matrix = number[];

const SAME = [1, 0, 0, 0, 1, 0, 0, 0, 1];
const GREY = [0.213, 0.715, 0.072, 0.213, 0.715, 0.072, 0.213, 0.715, 0.072];
const SEPIA = [0.23, 0.77, 0.08, 0.2, 0.68, 0.07, 0.16, 0.53, 0.05];
/** What a quarter turn around the colour wheel adds to the grey. */
const TURNED = [-0.213, -0.715, 0.928, 0.143, 0.14, -0.283, -0.787, 0.715, 0.072];

/** Amounts are percentages, save those of gamma (an exponent), noise (levels) and blur (pixels). */
export const ADJUSTMENTS = {
  brightness: (pixels, amount) => levels(pixels, (level) => level + amount / 100),
  contrast: (pixels, amount) => levels(pixels, (level) => (level - 0.5) * (1 + amount / 100) ** 2 + 0.5),
  saturation: (pixels, amount) => mix(pixels, between(GREY, SAME, 1 + amount / 100)),
  exposure: (pixels, amount) => levels(pixels, (level) => level * 2 ** (amount / 70)),
  gamma: (pixels, amount) => levels(pixels, (level) => level ** amount),
  clip: (pixels, amount) =>
    levels(pixels, (level) => (Math.min(level, 1 - level) < amount / 200 ? Math.round(level) : level)),
  hue: (pixels, amount) => mix(pixels, turnedBy((amount / 50) * Math.PI)),
  noise,
  sharpen,
  sepia: (pixels, amount) => mix(pixels, between(SAME, SEPIA, amount / 100)),
  stackBlur: blur,
  invert: (pixels) => levels(pixels, (level) => 1 - level),

  // Only presets use these.
  warmth: (pixels, amount) => mix(pixels, [1 + amount / 200, 0, 0, 0, 1 + amount / 1000, 0, 0, 0, 1 - amount / 200]),
  green: (pixels, amount) => mix(pixels, [1, 0, 0, 0, 1 + amount / 200, 0, 0, 0, 1]),
  fade: (pixels, amount) => levels(pixels, (level) => level + ((1 - level) * amount) / 100),
  vignette,
} satisfies Record<string, Adjust>;

export type Adjustment = keyof typeof ADJUSTMENTS;

/** Changes each colour by itself, along a curve from 0 to 1. */
function levels({ data }: Pixels, curve: (level: number) => number): void {
  const table = Uint8ClampedArray.from({ length: 256 }, (_none, level) => curve(level / 255) * 255);
  for (let at = 0; at < data.length; at += 4) {
    data[at] = table[data[at]];
    data[at + 1] = table[data[at + 1]];
    data[at + 2] = table[data[at + 2]];
  }
}

function mix({ data }: Pixels, [rr, rg, rb, gr, gg, gb, br, bg, bb]: Matrix): void {
  for (let at = 0; at < data.length; at += 4) {
    const red = data[at];
    const green = data[at + 1];
    const blue = data[at + 2];
    data[at] = rr * red + rg * green + rb * blue;
    data[at + 1] = gr * red + gg * green + gb * blue;
    data[at + 2] = br * red + bg * green + bb * blue;
  }
}

function between(from: Matrix, to: Matrix, share: number): Matrix {
  return from.map((weight, index) => weight + (to[index] - weight) * share);
}

function turnedBy(angle: number): Matrix {
  return between(GREY, SAME, Math.cos(angle)).map((weight, index) => weight + TURNED[index] * Math.sin(angle));
}

/** The same grain each time, or it would flicker while another slider moves. */
function noise({ data }: Pixels, amount: number): void {
  let seed = 1;
  for (let at = 0; at < data.length; at += 4) {
    seed = (Math.imul(seed, 1664525) + 1013904223) | 0;
    const grain = (seed / 2 ** 31) * amount * 2;
    data[at] += grain;
    data[at + 1] += grain;
    data[at + 2] += grain;
  }
}

/** Moves each pixel away from its four neighbours. */
function sharpen({ data, width }: Pixels, amount: number, scale: number): void {
  const before = data.slice();
  const [line, strength] = [width * 4, (amount / 100) * scale];
  for (let top = line; top < data.length - line; top += line)
    for (let at = top + 4; at < top + line - 4; at++) {
      const around = before[at - 4] + before[at + 4] + before[at - line] + before[at + line];
      if (at % 4 < 3) data[at] += (4 * before[at] - around) * strength;
    }
}

/** Averages along the lines and along the columns. Twice, which takes the corners off the average. */
function blur({ data, width, height }: Pixels, amount: number, scale: number): void {
  const reach = Math.round(amount * scale);
  const row = new Uint8ClampedArray(Math.max(width, height));
  const average = (first: number, step: number, count: number, radius: number): void => {
    for (let index = 0; index < count; index++) row[index] = data[first + index * step];
    let sum = 0;
    for (let index = -radius; index <= radius; index++) sum += row[Math.min(Math.max(index, 0), count - 1)];
    for (let index = 0; index < count; index++) {
      data[first + index * step] = sum / (2 * radius + 1);
      sum += row[Math.min(index + radius + 1, count - 1)] - row[Math.max(index - radius, 0)];
    }
  };
  for (const radius of [Math.ceil(reach / 2), Math.floor(reach / 2)].filter(Boolean))
    for (let colour = 0; colour < 3; colour++) {
      for (let y = 0; y < height; y++) average(y * width * 4 + colour, 4, width, radius);
      for (let x = 0; x < width; x++) average(x * 4 + colour, width * 4, height, radius);
    }
}

/** Darkens towards the corners. */
function vignette({ data, width, height }: Pixels, amount: number): void {
  for (let y = 0, at = 0; y < height; y++)
    for (let x = 0; x < width; x++, at += 4) {
      const far = 2 * ((x / width - 0.5) ** 2 + (y / height - 0.5) ** 2);
      const light = 1 - (far * amount) / 100;
      data[at] *= light;
      data[at + 1] *= light;
      data[at + 2] *= light;
    }
}
