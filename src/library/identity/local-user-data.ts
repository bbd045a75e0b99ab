import { parseJson } from '../../pure/json';
import type { Unset } from '../../pure/nothing';
import { storage } from '../core/storage';

const KEY = 'localUser.user_data';

/** What this device remembers of its customer. */
export const localUserData = {
  get(): Record<string, any> {
    return parseJson(storage.get(KEY));
  },
  save(values?: object | Unset): void {
    storage.set(KEY, JSON.stringify(values || localUserData.get()));
  },
  new(key: string, value: unknown): void {
    localUserData.save({ ...localUserData.get(), [key]: value });
  },
};
