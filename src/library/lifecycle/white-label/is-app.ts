import { isWhiteLabel } from '../../../pure/package-id';
import { appflow } from '../../core/appflow';
import { appId, isWhiteLabelApp } from '../../core/running-app';
import { getApp } from './get-app';
import type { StartOptions } from './start-options';

/** For people who were talked into pasting something into the console. It is to stand there after each start. */
const WARNING = [
  '',
  '',
  'STOP! This is a developer-function.',
  'Did someone ask you to copy or paste here something?',
  'This is SCAM, and this person is trying to hack you.',
  'Do not continue!',
  '',
  'With <3 from Switzerland',
  '',
].join('\n');

/**
 * Which app this is: its status or its package id. With neither flag it is no question: it starts the app, and then
 * throws its warning. Plug-ins know it by this name; our own code asks `isWhiteLabelApp` and `appId`.
 */
export function isApp(returnStatus?: boolean, returnParam?: boolean, args?: StartOptions): string | false {
  if (returnStatus === true) return isWhiteLabelApp() && 'whitelabel';
  const id = appId();
  if (returnParam === true) return id;

  if (isWhiteLabel()) {
    vrel.whitelabel.online();
    getApp(id, { ...args });
    if (args?.dont_throw_error !== true) throw new Error(WARNING);
  } else if (args?.errorCallback) {
    args.errorCallback();
    appflow.ready('whitelabel');
    vrel.whitelabel.initiated = true;
  }
  return false;
}
