/*
 * Sends a tiny picture through a real model and `applyModel`, and checks the one pixel in its
 * middle. A table pins exact colours for the sliders; the other tests cover the scale and the
 * presets.
 */
import { expect, test } from 'vitest';
import { Model } from './model';
import { applyModel } from './presets';

/** A half transparent brown pixel in the middle of grey ones. */
function adjusted(settings: Record<string, number | string>, preset = '', scale = 1): number[] {
  // Index 4 is the middle of three by three, so blur and sharpening find neighbours on all sides.
  const colours = Array.from({ length: 9 }, (_none, index) => (index === 4 ? [200, 100, 20, 128] : [80, 80, 80, 255]));
  const data = Uint8ClampedArray.from(colours.flat());
  const model = new Model();
  for (const [name, value] of Object.entries(settings)) model.saveSetting(name, value);
  model.setActiveFilter(preset);
  applyModel({ data, width: 3, height: 3 }, model, scale);
  // Four bytes a pixel: the fifth begins at byte 16.
  return [...data.slice(16, 20)];
}

// Some amounts are text, as sliders give them. Brightness 20 adds 51, a fifth of 255. The last row
// pins the order: 200 becomes 251 and then 4, whereas inverting first would end at 106.
test.each<[Record<string, number | string>, number[]]>([
  [{ gamma: '0' }, [200, 100, 20]],
  [{ brightness: '20' }, [251, 151, 71]],
  [{ contrast: -100 }, [128, 128, 128]],
  [{ saturation: -100 }, [116, 116, 116]],
  [{ exposure: 70 }, [255, 200, 40]],
  [{ gamma: 2 }, [157, 39, 2]],
  [{ clip: 50 }, [255, 100, 0]],
  [{ hue: 50 }, [31, 131, 211]],
  [{ hue: 100 }, [200, 100, 20]],
  [{ sharpen: 10 }, [248, 108, 0]],
  [{ stackBlur: 1 }, [93, 82, 73]],
  [{ invert: 1, brightness: 20 }, [4, 104, 184]],
])('%j makes a pixel %j, and leaves its opacity', (settings, colour) => {
  expect(adjusted(settings)).toEqual([...colour, 128]);
});

test('a blur that is too fine for a small copy does not show in it', () => {
  expect(adjusted({ stackBlur: 2 }, '', 0.2)).toEqual(adjusted({}));
});

test('each preset has a look of its own', () => {
  const looks = ['', ...new Model().filters.map(({ name }) => name)].map((name) => String(adjusted({}, name)));
  // The 18 presets and the picture without one; a new preset raises the number.
  expect(new Set(looks).size).toBe(19);
});
