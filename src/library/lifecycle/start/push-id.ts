import { appId } from '../../core/running-app';
import { storage } from '../../core/storage';

/** Push-service app id of this start. A browser keeps it by host, in case that the main servers are silent next time. */
export function choosePushId(delivered?: string): void {
  if (isDeviceApp) return;
  const key = `localUser.onesignal_key_${location.host.split('.')[0]}`;
  if (delivered) storage.set(key, delivered);
  const id = storage.get(key);
  if (id) qk_options.oneSignal.KEY = id;
}

/** An update of the app can put the build's id back: the stored one returns within seconds. */
export function keepPushId(): void {
  setInterval(() => {
    const [, , appKey = ''] = appIdIfKnown().split('.');
    const id = storage.get(`localUser.onesignal_key_${appKey}`);
    if (id) qk_options.oneSignal.KEY = id;
  }, 3000);
}

function appIdIfKnown(): string {
  try {
    return appId();
  } catch (error) {
    console.log('ERROR:', error);
    return '';
  }
}
