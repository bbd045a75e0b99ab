import { isOn } from '../../pure/flag';
import { parseJson } from '../../pure/json';
import type { Addressee } from '../../types/request';
import { isAmongApps } from '../core/running-app';
import { storage } from '../core/storage';
import { addressee, isOnScreen } from './addressee';
import { ask } from './ask';

const STORED = 'vrel-sc';
const WAIT = 8000;

/** The app in which the running batch is tapped. */
let tapped: Addressee | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;

/** How the app is used, told to the platform in batches. A lost batch is no failure worth telling. */
export const statistic = {
  /** Unix time of the last tap, also of one that came too fast to count. */
  lastClick: null as number | null,

  /** The taps of the running batch, and those that are stored until there are enough to send. */
  collection: {
    status: false,
    holder: [] as string[],
    get(): string[] {
      const stored = parseJson(storage.get(STORED), false, true);
      return Array.isArray(stored) ? stored : [];
    },
    set(entry: string): void {
      storage.set(STORED, JSON.stringify([...statistic.collection.get(), entry]));
    },
  },

  instances: {} as Record<string, { collection: unknown[]; status: boolean }>,

  /** Counts a tap: "a:", then a, c or o for article, category or offer, ":" and its id. False when it came too fast. */
  add(click: string): false | undefined {
    const { collection, lastClick } = statistic;
    const now = time.timestamp.UTC();
    statistic.lastClick = now;
    if (lastClick !== null && now - lastClick <= 1) return false;

    if (!isOnScreen(tapped)) sendClicks();
    collection.holder.push(click.split(':').slice(0, 3).join(':'));
    if (collection.status) return;
    collection.status = true;
    tapped = addressee();
    timer = setTimeout(sendClicks, WAIT);
  },

  /** Counts an entry of any type, for what a user can repeat at will. For plug-ins. */
  schedule(type: string, entry: unknown): void {
    statistic.instances[type] ??= { collection: [], status: false };
    const batch = statistic.instances[type];
    batch.collection.push(entry);
    if (batch.status) return;
    batch.status = true;
    setTimeout(() => {
      batch.status = false;
      send({ T: type, collect: JSON.stringify(batch.collection.splice(0)) });
    }, WAIT);
  },

  /** Counts an entry at once, on request only one for each device. */
  push(type: string, entry: unknown, isUnique?: unknown): void {
    send({ T: type, D: entry, U: isOn(isUnique) ? 1 : 0 });
  },
};

/**
 * A single tap isn't worth a request: it waits for the next batch, also across reloads. Where guests go from app to app,
 * that may belong to another one, so nothing waits.
 */
function sendClicks(): void {
  const { collection } = statistic;
  clearTimeout(timer); // that of a batch which goes early would cut the next one short
  collection.status = false;
  for (const click of collection.holder.splice(0)) collection.set(click);
  const clicks = collection.get();
  if (clicks.length < (isAmongApps() ? 1 : 2)) return;
  send({ T: 'click', collect: JSON.stringify(clicks) }, isOnScreen(tapped) ? undefined : tapped);
  storage.delete(STORED);
}

function send(fields: object, app?: Addressee): void {
  ask({ target: 'Statistics/Add', fields, app, failed() {} });
}
