/** Asks an address. Any good answer counts; a failure is an answer too, so the user is shown nothing of it. */
export function reach(url: string, callback: (isReachable: boolean) => void): void {
  $.ajax({ url, dataType: 'text', timeout: 15_000, errorCallbackSet: true })
    .done(() => callback(true))
    .fail(() => callback(false));
}

/** Asks the main servers whether they are there. */
export const ping = (callback: (isReachable: boolean) => void): void => reach(`${options.uri.wp}kesto-ping`, callback);
