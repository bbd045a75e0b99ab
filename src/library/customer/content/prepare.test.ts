import { expect, test, vi } from 'vitest';
import { deferredScripts } from '../../core/deferred-scripts';
import { prepare } from './prepare';

test('the login check begins behind the first screen, also where its scripts are on board', () => {
  const check = vi.spyOn(vrel.firebase.auth, 'followSignIns').mockImplementation(() => {});
  deferredScripts.hold();
  prepare({ play_header: false });
  expect(check).not.toHaveBeenCalled();
  deferredScripts.release();
  expect(check).toHaveBeenCalledTimes(1);
});
