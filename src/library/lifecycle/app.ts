import type { WhiteLabelReply } from '../../types/white-label';
import { isWhiteLabel, packageId } from './package-id';

/** From the end of the start-up to the running platform. */
export const appLifecycle = {
  /** The package id, or on request whether the app is a white-label app. */
  isApp(returnStatus?: boolean, _returnParam?: boolean): string | false {
    return returnStatus ? isWhiteLabel() && 'whitelabel' : packageId();
  },

  /** The start-up hands over here, once and with the white-label reply, or an empty one. */
  loadCallBack(reply: WhiteLabelReply): void {
    vrel.log('The app starts.', reply);
    loader.stop();
  },
};
