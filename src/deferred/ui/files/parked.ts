import { parseJson } from '../../../pure/json';

// A file that waits on this device for the connection has no address yet. In its place stands a JSON text with a number.

/** The only member of that text. */
export const MARK = 'offlineStoredId';

export const isParked = (address: unknown): boolean => String(address).includes(MARK);

/** Shows the picture in the image, if one is given, and hands over what is kept of the file. */
export function readParked(address: unknown, image?: JQuery | null, use?: (record: any) => void): void {
  kesto_get_offline_upload(parseJson(address)[MARK], image, use);
}
