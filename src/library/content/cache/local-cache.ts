import { isRecord } from '../../../pure/deep-merge';
import { parseJson } from '../../../pure/json';
import { eachRegistered } from '../../../pure/registry';
import type { ContentEntity } from '../../../types/content';
import { appRecord } from '../../core/app-record';
import { storage, store } from '../../core/storage';
import { vue } from '../view/vue';

type Bag = Record<string, any>;

/** Fills the page's content from a reply, and keeps a copy on the device for a start without network. */
export const localCacheStore = {
  /** An empty reply brings back what is stored. */
  init(reply?: Bag | null): void {
    const content = { ...reply };
    if (content.pics?.object) content.pics = content.pics.object;
    const isRestore = !Object.keys(content).length;
    let isKept = true;
    const keep = (key: string, copy: unknown): void =>
      vrel.try(
        () => store(key, copy),
        (error) => {
          console.error(error);
          isKept = false;
        },
      );

    const tables: Bag = {};
    const restored = new Set<string>();
    eachRegistered('$KESTO_REGISTER_ENTITY', (entry) => {
      const { scope, entity, alias, condition, callback, not_json } = entry;
      if (entity === 'design' || (condition && condition() !== true)) return;
      const member = [alias, entity].find((name) => name && content[name]);
      if (member) {
        vue.write_entity(content, scope, entity, member);
        if (scope === 'localCache') tables[entity || member] = content[member];
        // Every global but the cache itself has a storage key of its own.
        else if (scope !== 'app')
          keep(scope, not_json ? content[member] : JSON.stringify(whole(entry, content[member])));
      } else if (isRestore && !restored.has(scope)) {
        restored.add(scope);
        restore(entry);
      }
      if (callback) callback();
    });

    const [design] = Object.values<Bag>(content.design ?? {});
    if (design?.design_value) {
      localCache.design = design.design_value;
      tables.design = design.design_value;
    }
    if (Object.keys(tables).length) keep('localCache', JSON.stringify(tables));
    keep('global_settings', JSON.stringify(global_settings));
    // With half a copy the next start would show dishes without names, or at old prices. Without any it downloads them.
    if (!isKept && !isRestore) storage.delete('localCache');
    appRecord.save(true);
  },

  /** Adds whole tables. Their stored copies take in the new rows and keep the others. */
  extend(tables: Bag): void {
    Object.assign(localCache, tables);
    storage.update('localCache', tables);
  },
};

/** What comes back takes the place of the global: one with several entities is kept with all of them. */
const whole = ({ scope, entity }: ContentEntity, member: unknown): unknown =>
  entity ? (window as Bag)[scope] : member;

function restore({ scope, entity, not_json }: ContentEntity): void {
  if (scope === 'app') appRecord.get();
  else if (not_json) (window as Bag)[scope] = storage.get(scope);
  else {
    const found: Bag = parseJson(storage.get(scope));
    const tables: Bag[] = entity ? Object.values(found).filter(isRecord) : [found];
    // The copy is as the servers wrote it, and they may write a row as nothing.
    for (const table of tables) for (const id of Object.keys(table)) if (table[id] === null) delete table[id];
    // Some servers write an empty record as a list, which would lose the next dish, or grow with the number of its offer.
    (window as Bag)[scope] = Array.isArray(found) && isRecord((window as Bag)[scope]) ? { ...found } : found;
  }
}
