import { storage } from '../../../library/core/storage';
import { parseJson } from '../../../pure/json';

const KEY = 'localUser.sidebarRemember';

/** The ids of the menus that were left open on this device. */
const remembered = (): Record<string, true> => parseJson(storage.get(KEY));

export const isRemembered = (id: unknown): boolean => remembered()[String(id)] === true;

export function rememberOpened(id: unknown, isOpen: boolean): void {
  if (id === undefined) return;
  const { [String(id)]: _before, ...others } = remembered();
  storage.set(KEY, JSON.stringify(isOpen ? { ...others, [String(id)]: true } : others));
}
