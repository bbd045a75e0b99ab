import type { Unset } from '../../../pure/nothing';
import { del, set } from './observe';
import { createInstance, type Hook, type Instance } from './view';
import { writeEntity } from './write-entity';

type Bag = Record<string, any>;

interface InstanceRecord {
  v: Instance;
  /** What the instance shows: a row's id, or the key of a page. */
  instanceIdentifier: any;
}

const ORPHANS = 2000;
const MOUNT = 100;
const MOUNT_CHECKS = 51;

/** The app's live elements. An instance lives as long as its element stands in the page. */
export const vue = {
  /** Instances by type and instance id; `_all` holds every one of them. */
  instances: { _all: {}, general: {} } as Record<string, Record<string, InstanceRecord>>,
  instance_checker: false as number | false,

  /**
   * Makes an element live. The data isn't copied: a content row and all instances that show it are one. An element that
   * isn't in the page yet gets its instance when it arrives, within five seconds. Our own elements pass here too, so a
   * plug-in that puts its own function in this place hears of all of them.
   */
  new(
    element: JQuery,
    data: Bag,
    methods?: Bag | Unset,
    watch?: Bag | Unset,
    type?: string | Unset,
    id?: any,
    created?: Hook,
    mounted?: Hook,
    updated?: Hook,
    opts?: { default?: boolean } | Unset,
  ): InstanceRecord | undefined {
    const instanceId = newInstanceId();
    element[0].setAttribute('data-kesto-instance', instanceId);
    if (!opts || opts.default !== true) Object.assign(data, { locales, pics, languages });
    vue.instance_checker ||= window.setInterval(removeOrphans, ORPHANS);

    const make = (): InstanceRecord => {
      const v = createInstance(element[0], { data, methods, watch, created, mounted, updated });
      const record = { v, instanceIdentifier: id };
      vue.instances[type || 'general'] ??= {};
      vue.instances[type || 'general'][instanceId] = record;
      vue.instances._all[instanceId] = record;
      return record;
    };
    if (element[0].isConnected) return make();

    let checks = 0;
    const wait = setInterval(() => {
      if (element[0].isConnected) make();
      if (element[0].isConnected || ++checks === MOUNT_CHECKS) clearInterval(wait);
    }, MOUNT);
    return undefined;
  },

  /** Puts members that may be new into the records of that name that instances hold, and shows them in any case. */
  update(member: string, entries: Bag): void {
    const records = new Set(Object.values(vue.instances._all).map(({ v }) => v[member]));
    for (const record of records)
      for (const [key, value] of Object.entries(record ? entries : {})) {
        del(record, key);
        set(record, key, value);
      }
  },

  write_entity: writeEntity,

  /** Draws again what depends on the language or on who is signed in. */
  force_rerender(): void {
    const { activeLang } = languages;
    languages.activeLang = 'aaaa';
    languages.activeLang = activeLang;
    const shown = $('.kesto-element-articles, .kesto-element-categories, .kesto-element-bars, .kesto-element-headers');
    for (const element of shown) vue.instances._all[element.dataset.kestoInstance ?? '']?.v.$forceUpdate();
  },
};

function removeOrphans(): void {
  for (const instances of Object.values(vue.instances))
    for (const [instanceId, { v }] of Object.entries(instances)) {
      if (v.$el.isConnected) continue;
      vrel.try(() => v.$destroy());
      delete instances[instanceId];
    }
}

let stem: string | undefined;
let made = 0;

/** Twenty letters and digits. Only the first are drawn by lot, and once: lists need hundreds of ids. */
function newInstanceId(): string {
  stem ??= random.string(12);
  return stem + (made++).toString(36).padStart(8, '0');
}
