import { parseJson } from './json';
import { plainStore } from './plain-store';

/** How the app looked when it was last shown. */
interface Look {
  uid: string;
  /** Its colours, as custom properties. */
  tokens: Record<string, string>;
  font?: string;
}

const KEY = 'whitelabel-look';

/** Lets the next start begin in the business's colours and letters, before anything of it is loaded. */
export const lastLook = {
  get: (): Partial<Look> => parseJson(plainStore.get(KEY)),
  keep: (look: Look): void => void plainStore.set(KEY, JSON.stringify(look)),
};
