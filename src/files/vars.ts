import { HOSTS } from '../pure/deployment';
import { icon } from '../pure/icons';
import { chooseCluster, fillPage } from '../state/defaults';
import { expectedDigest } from '../state/digests';
import { sounds } from '../state/sounds';

fillPage(window);
Object.assign(window, {
  $OP: null,
  $basedir: location.host === HOSTS.developerWeb ? '' : '/app/',
  window_width: window.innerWidth,
  expectedDigest,
  icon,
  sounds,
});
// Plug-ins know the flag by another name.
Object.defineProperty(window, 'isCordovaApp', {
  configurable: true,
  get: () => globalThis.isDeviceApp,
  set(isDevice: boolean) {
    globalThis.isDeviceApp = isDevice;
  },
});
$(chooseCluster);
