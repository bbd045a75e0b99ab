import { endingOf } from '../../pure/file-ending';
import { plainText } from '../../pure/plain-text';

/** Stands between the random part of a stored file's name and the name that people see. */
const MARK = '-Z-';

/** What a file is called in the storage, without folder and ending. */
export function storedName(file: unknown, name: unknown): string {
  const ownName = (file as File | undefined)?.name;
  const shown = ownName ? afterMark(ownName).replace(/[ .]/g, '_') : String(name);
  return `${random.string(40)}${MARK}${shown}`;
}

const afterMark = (text: string): string => text.split(MARK)[1] ?? text;

/** Names and addresses of stored files. */
export const fileNames = {
  /** The place in the storage behind a download address; a place comes back as it is. */
  getRefFromLink(address: string): string {
    if (!/https?:\/\//.test(address)) return address;
    const path = plainText(address).split('?')[0].split('/').pop() ?? '';
    try {
      return decodeURIComponent(path);
    } catch {
      return path.replace(/%2F/g, '/');
    }
  },

  /** For plug-ins. */
  getLinkFromRef(place: string, callback: (address: string) => void): void {
    const address = vrel.firebase.storage().child(place).getDownloadURL();
    address.then(callback, () => {}); // whoever asks for a file that is gone hears nothing
  },

  /** The name that people see; an address of another kind comes back as it is. */
  getFileName(address: string): string {
    const [, name] = String(address).split(MARK);
    return name === undefined ? address : name.split('.')[0];
  },

  getFileEnding(address: unknown): string | undefined {
    return typeof address === 'string' ? endingOf(address) : undefined;
  },
};
