import { storage } from '../core/storage';

const KEY = 'station.unique_id';

export const tokenizer = {
  /** Names this device to the platform: by its push id, or by a text of its own that outlives each session. */
  createRandomId(): string {
    if (my_player_id !== null) return my_player_id;
    const stored = storage.get(KEY);
    if (stored) return stored;
    const id = random.string(12);
    storage.set(KEY, id);
    return id;
  },
};
