import { expect, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

test('the position of the device is the value, and takes the error away', () => {
  const getCurrentPosition = (found: (position: object) => void) => found({ coords: { latitude: 47, longitude: 8.5 } });
  vi.stubGlobal('navigator', { ...navigator, geolocation: { getCurrentPosition } });
  const { block, values, errors } = formOf({ spot: { type: 'location', required: 1 } });
  expect([values(), errors().length]).toEqual([undefined, 1]);
  block('spot').find('.kesto-ele-locate').trigger('click');
  expect([errors(), values()]).toEqual([[], { spot: 'coords;47;8.5' }]);
});
