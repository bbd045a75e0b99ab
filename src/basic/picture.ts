import { endingOf } from '../pure/file-ending';
import { isEmpty } from '../pure/nothing';
import { own } from '../pure/own';
import { sameId } from '../pure/same-id';
import { offeredLanguages } from './offered-languages';

const DEFAULT = 1;

/** Finds the pictures and documents whose ids content rows carry. */
export const picture = {
  /** The picture's address, or that of the default picture. */
  get(id: unknown): string | undefined {
    const address = own(pics, String(id)) || own(pics, DEFAULT);
    return address?.replace('https:https', 'https'); // some stored addresses got their scheme twice
  },

  /** The document's address in the best language, or nothing. */
  getDoc(id: unknown): string | null {
    const files = picture.getDocValue(id, 'files');
    const languagesByRank = [languages.activeLang, qk_startLang, 'en', ...offeredLanguages()];
    const address = languagesByRank.map((code) => own<string>(files, code)).find((found) => !isEmpty(found));
    if (!address) return null;
    return address.startsWith('//') ? protocol + address : address;
  },

  /** The name under which a document is kept on the device. */
  getDocFileName(title: string | undefined | null, address: string): string {
    const name = title || random.string(15);
    return `${name}.${endingOf(address)}`;
  },

  getDocValue(id: unknown, field: string): any {
    if (isEmpty(id)) return '';
    const records = Object.values<any>(docs).filter((record) => sameId(record.id, id));
    return own(records.pop(), field) ?? '';
  },
};
