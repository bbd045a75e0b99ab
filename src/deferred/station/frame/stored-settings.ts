import { renew } from '../../../library/core/react';
import { storage, store } from '../../../library/core/storage';
import { icons } from '../../../library/ui/icons/icons';
import { toast } from '../../../library/ui/toast';
import { isRecord, isSafeName } from '../../../pure/deep-merge';
import { parseJson } from '../../../pure/json';
import { own } from '../../../pure/own';
import { blocksOf } from './blocks';

/** With a module's key behind it, the id of that module's records. */
export const RECORDS = 'module_example_data_';

/** What one station keeps on this device, by id. It outlives a logout. */
export const storedSettings = {
  put(id: string, value: unknown): void {
    // Tiles remember the element that shows them, which is nothing to keep.
    for (const member of Object.values<any>(value ?? {})) if (member?.opts) delete member.opts.current_container;
    if (!isSafeName(id)) return;
    const all = JSON.stringify({ ...readAll(), [id]: value });
    try {
      store(key(), all);
    } catch (error) {
      console.error('ERR in vrel.storage.set', error);
      toast.new(label('station_not_stored'), icons.close, 'error', '', 15_000);
    }
  },

  get(id: string): any {
    return own(readAll(), id) || false;
  },
};

/** Keeps the records of modules that consist of forms alone. They reach no server. */
export const exampleData = {
  create(module: string, records: Record<string, any>): void {
    vrel.platforms.station.example_data[module] = records;
    vrel.platforms.station.example_data.save(module);
  },

  save(module: string): void {
    storedSettings.put(RECORDS + module, vrel.platforms.station.example_data[module]);
  },
};

/** A tab stores a module's records as a whole, so it must know those of the others, or it would wipe them out. */
export function followOtherTabs(): void {
  window.addEventListener('storage', takeOver);
}

function takeOver({ key: changed, oldValue }: StorageEvent): void {
  if (changed !== key()) return;
  const before = parseJson(oldValue);
  for (const [id, records] of Object.entries(readAll())) {
    if (!id.startsWith(RECORDS) || JSON.stringify(records) === JSON.stringify(before[id])) continue;
    const module = id.slice(RECORDS.length);
    vrel.platforms.station.example_data[module] = records;
    const shown = blocksOf(module);
    renew(shown.add(shown.find('[data-react]')));
  }
}

const key = (): string => `localUser.station_v2_settings.${app.id_station}`;

function readAll(): Record<string, any> {
  const all = parseJson(storage.get(key()));
  return isRecord(all) ? all : {};
}
