/*
 * Holds the amounts of the sliders and the chosen preset as plain data, and touches no pixels
 * itself. The tabs write to it and draw their controls from it, and `applyModel` reads it. That
 * goes through `settings` in order, so moving an entry in `colors` or `effects` changes how a
 * picture looks, not just the place of a slider.
 */
import type { Adjustment } from './adjustments';
import type { PresetName } from './presets';

/** A slider. At 0 it does nothing. */
export interface Setting {
  name: Adjustment;
  label: string;
  icon: string;
  min: number;
  max: number;
  step: number;
  /**
   * Text when it comes from a slider, so readers convert it before they reckon.
   */
  value: number | string;
}

export interface Preset {
  name: PresetName;
  title: string;
  active: boolean;
}

/**
 * The type demands a title for each recipe in the presets, and the order here is that of the
 * buttons.
 */
const PRESETS: Record<PresetName, string> = {
  vintage: 'Vintage',
  lomo: 'Lomo',
  clarity: 'Clarity',
  sinCity: 'Sin City',
  sunrise: 'Sunrise',
  pinhole: 'Pinhole',
  crossProcess: 'Cross Process',
  orangePeel: 'Orange Peel',
  love: 'Love',
  grungy: 'Grungy',
  jarques: 'Jarques',
  oldBoot: 'Old Boot',
  glowingSun: 'Glowing Sun',
  hazyDays: 'Hazy Days',
  herMajesty: 'Her Majesty',
  nostalgia: 'Nostalgia',
  hemingway: 'Hemingway',
  concentrate: 'Concentrate',
};

/** What is to be done to a picture. It is always done to the picture as it was, so nothing adds up. */
export class Model {
  colors = [
    setting('brightness', 'ion-ios-sunny-outline', -100, 100, 5),
    setting('contrast', 'ion-contrast', -100, 100),
    setting('saturation', 'ion-speedometer', -100, 100),
    setting('exposure', 'ion-aperture', -100, 100),
    setting('gamma', 'ion-ios-albums-outline', 0, 10, 0.1),
    setting('clip', 'ion-scissors', 0, 100),
  ];
  effects = [
    setting('hue', 'fa fa-tasks', 0, 100, 5),
    setting('noise', 'ion-ios-keypad-outline', 0, 30),
    setting('sharpen', 'ion-knife', 0, 100),
    setting('sepia', 'ion-ios-film-outline', 0, 100),
    { ...setting('stackBlur', 'ion-waterdrop', 0, 20), label: 'blur_setting' },
    setting('invert', 'ion-stats-bars', 0, 1),
  ];
  filters = Object.entries(PRESETS).map(([name, title]) => ({ name, title, active: false }) as Preset);

  get settings(): Setting[] {
    // A new list of the same objects: writing to an entry changes the model, adding one to the
    // list doesn't.
    return [...this.colors, ...this.effects];
  }

  resetOptions(): void {
    for (const each of this.settings) each.value = 0;
    this.setActiveFilter('');
  }

  saveSetting(name: string, value: number | string): void {
    // Unknown names are ignored, and the value isn't held to `min` and `max`.
    for (const each of this.settings) if (each.name === name) each.value = value;
  }

  getActiveFilter(): Preset | '' {
    return this.filters.find(({ active }) => active) ?? '';
  }

  setActiveFilter(name: string): void {
    // Sets every flag anew, so at most one preset is active. An empty or unknown name leaves none.
    for (const preset of this.filters) preset.active = preset.name === name;
  }
}

function setting(name: Adjustment, icon: string, min: number, max: number, step = 1): Setting {
  // The key of the words follows from the name, as in "hue_setting"; `stackBlur` replaces it.
  return { name, label: `${name}_setting`, icon, min, max, step, value: 0 };
}
