/*
 * Turns a model into one list of adjustments and runs them in turn on the same pixels, which are
 * changed in place. Each works on what the one before has left, so the order shapes the look. The
 * scale goes along to each, because the same amounts serve both the full picture and its small
 * copy.
 */
import { ADJUSTMENTS, type Adjustment, type Pixels } from './adjustments';
import type { Model } from './model';

/** Adjustments with their amounts, in the order in which they are made. */
type Recipe = Partial<Record<Adjustment, number>>;

/**
 * The order of the keys is the order of the work. Warmth, green, fade and vignette have no slider
 * and occur only here. `satisfies` checks the names of the adjustments and still keeps the exact
 * preset names for `PresetName`.
 */
const PRESETS = {
  vintage: { saturation: -60, sepia: 70, contrast: 5, noise: 4, vignette: 45 },
  lomo: { contrast: 15, saturation: 25, exposure: 8, vignette: 75 },
  clarity: { saturation: 15, contrast: 10, sharpen: 40 },
  sinCity: { saturation: -100, contrast: 70, clip: 25 },
  sunrise: { exposure: 8, warmth: 35, saturation: 10, vignette: 20 },
  pinhole: { saturation: -100, sepia: 20, contrast: 12, vignette: 100 },
  crossProcess: { contrast: 15, green: 18, warmth: 15, fade: 6 },
  orangePeel: { saturation: -25, warmth: 70, contrast: 6 },
  love: { warmth: 20, green: -25, fade: 12, saturation: 10 },
  grungy: { gamma: 1.5, saturation: -55, contrast: 8, noise: 12, vignette: 55 },
  jarques: { saturation: -30, warmth: -30, contrast: 12, sharpen: 20 },
  oldBoot: { saturation: -40, sepia: 45, gamma: 1.25, vignette: 55 },
  glowingSun: { gamma: 0.8, warmth: 25, exposure: 10, vignette: 25 },
  hazyDays: { fade: 28, warmth: 14, saturation: -15, stackBlur: 1 },
  herMajesty: { green: -22, warmth: -12, contrast: 10, saturation: 20 },
  nostalgia: { sepia: 85, fade: 15, contrast: -4, noise: 3, vignette: 25 },
  hemingway: { saturation: -100, contrast: 14, gamma: 1.5, warmth: 14, green: 5 },
  concentrate: { sharpen: 40, saturation: -45, contrast: 18, vignette: 40 },
} satisfies Record<string, Recipe>;

export type PresetName = keyof typeof PRESETS;

/** Does to the pixels what the model says: first the sliders, then the preset. */
export function applyModel(pixels: Pixels, model: Model, scale: number): void {
  const preset = model.getActiveFilter();
  // The text "0" is truthy, so without the conversion an idle slider would still run.
  const ofSliders = model.settings.map(({ name, value }): [string, number] => [name, Number(value)]);
  // An adjustment can run twice: with the contrast slider at 20, "lomo" adds a second pass at 15
  // instead of one at 35.
  for (const [name, amount] of [...ofSliders, ...Object.entries(preset ? PRESETS[preset.name] : {})])
    if (amount) ADJUSTMENTS[name as Adjustment](pixels, amount as number, scale);
}
