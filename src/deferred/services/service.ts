import { pageAddresses, SERVICES } from '../../pure/deployment';
import type { Unset } from '../../pure/nothing';
import type { Services } from '../../types/addresses';

export type Answered = ((reply: any) => void) | Unset;

export const serviceOf = <Name extends keyof Services>(name: Name): Services[Name] =>
  pageAddresses().services?.[name] ?? SERVICES[name];

/** The address of a path of a service, with its key unless the query holds another. */
export function serviceUrl(name: keyof Services, path: string, query: object = {}): string {
  const { address, key } = serviceOf(name);
  return `${address}${path}?${$.param({ key, ...query })}`;
}

/** A failure is only the caller's: the handler of all requests would show it as the app's own, and report the key. */
export function askService(request: JQuery.AjaxSettings, success: Answered, failed?: Answered): void {
  $.ajax({
    ...request,
    dataType: 'json',
    cache: true,
    global: false,
    success: success || undefined,
    error: failed || undefined,
  });
}
