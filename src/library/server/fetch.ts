import { deepMerge } from '../../pure/deep-merge';
import { failedState } from '../../pure/failed-request';
import { hashCode } from '../../pure/hash-code';
import { commonHeaders } from '../../pure/request-headers';
import type { Answered, Failed, Fields, OfflineMethod, Open, Retries, TimeLimit } from '../../types/request';
import { chooseMode, sessionHeaders } from './authentication';
import { REPORTS } from './error-reports';
import { exchange } from './exchange';
import { addGlobals, mergeGlobals, openFields } from './fields';

/**
 * Sends a request to the main servers. With an offline method it is answered from the device, or kept for later, while
 * they can't be reached. A failure is always reported and never shown: whoever starts the loader passes an error
 * callback, which gets no arguments.
 */
export function fetch(
  target: string,
  obj?: Fields | Open,
  successCallback?: Answered,
  errorCallback?: Failed,
  timeout?: TimeLimit,
  retryAmount?: Retries,
  offlineCapabilityMethod?: OfflineMethod | Open,
  offlineCallback?: Answered,
  skipOfflineCheck?: boolean,
  offlineRequestGroupId?: string | number | Open,
): void {
  const url = `${options.uri.getPlatform()}api/v4/${target}`;
  const fields = openFields(obj);
  const requestId = hashCode(url + JSON.stringify(fields));
  const original = deepMerge({}, fields);
  addGlobals(fields);
  const mode = chooseMode();
  const worksOffline = !!offlineCapabilityMethod && skipOfflineCheck !== true;

  const repeat = (retries: Retries, isOnline: boolean): void =>
    fetch(
      target,
      original,
      successCallback,
      errorCallback,
      timeout,
      retries,
      offlineCapabilityMethod,
      offlineCallback,
      isOnline,
      offlineRequestGroupId,
    );

  const isServed = (): boolean => {
    if (!worksOffline || !kesto_is_offline()) return false;
    kesto_handle_offline(
      requestId,
      offlineCapabilityMethod,
      successCallback,
      errorCallback,
      offlineCallback,
      () => repeat(retryAmount, true),
      offlineRequestGroupId,
    );
    return true;
  };

  // Before a customer's token is asked for: that needs the network too.
  if (isServed()) return;
  exchange({
    url,
    method: 'POST',
    fields,
    mode,
    headers: (token) => ({
      ...sessionHeaders(mode, token),
      ...commonHeaders(time.timezone.getBrowserTimezone()),
      'x-qk-fqdn-origin': fqdn,
    }),
    timeout,
    retries: retryAmount,
    isHandled: true, // the device may have the answer, and a failure is reported here
    isServed,

    answered(reply) {
      mergeGlobals(reply);
      if (reply?.pdo_error) report('pdo_error');
      else if (offlineCapabilityMethod)
        kesto_prepare_for_offline(requestId, offlineCapabilityMethod, reply, offlineRequestGroupId);
      if (successCallback) successCallback(reply);
    },

    failed(failure, kind, errorText) {
      if (worksOffline) {
        kesto_is_offline(true, (isOnline) => repeat(0, isOnline), true);
        return;
      }
      report(kind, errorText, failedState(failure, target).responseText);
      if (errorCallback) errorCallback();
    },
  });

  function report(kind: string, errorText = '', responseText?: string): void {
    if (target === REPORTS) return; // a report that fails would report itself for ever
    const message = { target, data: fields, responseText };
    vrel.errorHandler.set('vrel.request', `<strong>${kind}</strong>${errorText}`, 0, message);
  }
}
