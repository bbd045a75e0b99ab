import { getUrlParameter } from '../../../pure/url-parameter';

/** A view of an app, as links and scanned codes name it. */
export interface View {
  uid: string;
  id: string;
  key: string;
  /** Where the database keeps it. */
  path: string;
}

/** Ids become parts of a path. */
const ID = /^[\w-]+$/;
const VIEW = /pub=([\w-]+):::([\w-]+)(?![^&#])/;
const OFFER_PARAMETERS = ['h-a-c-o', 'h-a-c-c'];

export const isId = (id: unknown): boolean => ID.test(String(id));

export const viewLink = (uid: string, id: unknown): string => `app?pub=${uid}:::${id}`;

export function parseViewLink(link: string): View | undefined {
  const [, uid, id] = VIEW.exec(link.replace(/%3A/gi, ':')) ?? []; // some makers of codes encode it
  return uid ? { uid, id, key: `${uid}:::${id}`, path: `hotel_data/${uid}/public_views/${id}` } : undefined;
}

/** The view that the address of a browser names. */
export const viewOfAddress = (): View | undefined =>
  isDeviceApp ? undefined : parseViewLink(`pub=${getUrlParameter('pub')}`);

/**
 * A scanned code may lead to one offer, or to a category in it; the next link, or the start page, leads elsewhere. In a
 * browser the address itself says so.
 */
export function keepOfferOfLink(link = ''): void {
  if (!isDeviceApp) return;
  const parameters = { ...globalThis.$PARAMETERS };
  for (const name of OFFER_PARAMETERS) {
    const [, id] = link.split(`&${name}=`);
    parameters[name] = id?.split(/[&#]/)[0];
  }
  globalThis.$PARAMETERS = parameters;
}
