import { isWhiteLabel, packageId } from '../../../pure/package-id';
import type { StartOptions } from './start-options';

/** Meant for people who were talked into pasting something into the console. */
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

/** One customer's app goes by another id. */
const RENAMED = { word: 'lakeside-pilot', id: 'com.vrelhaven.lakeside' };

/** Which app this is: its status or its package id. With neither flag it starts the app, and ends by its warning. */
export function isApp(returnStatus?: boolean, returnParam?: boolean, args?: StartOptions): string | false {
  const status = isWhiteLabel() && 'whitelabel';
  if (returnStatus === true) return !vrel.app.not_whitelabel && status;
  const id = appId();
  if (returnParam === true) return id;

  if (status) {
    vrel.whitelabel.online();
    vrel.app.getApp(id, { ...args });
    if (args?.dont_throw_error !== true) throw new Error(WARNING);
  } else if (args?.errorCallback) {
    args.errorCallback();
    vrel.appflow.ready('whitelabel');
    vrel.whitelabel.initiated = true;
  }
  return false;
}

function appId(): string {
  const id = packageId();
  const renamed = id.includes(RENAMED.word) ? RENAMED.id : id;
  // Stations are reached under a name of their own.
  return renamed.includes('darida') ? renamed.replace('-darida', '') : renamed;
}
