import { parseJson } from '../../../pure/json';
import type { Id } from '../../../types/content';
import { articles } from '../../content/cache/articles';
import { storage } from '../../core/storage';

const KEY = 'localUser.viewedSlides';

interface Viewed {
  /** The stamp of the slides that were seen last. */
  ts: unknown;
  /** Offers that were seen as slides. */
  s: string[];
}

/** By host of the app, then by view. */
type ViewedSlides = Record<string, Record<string, Viewed>>;

/** What this device has seen of a view's slides. */
export function viewedSlides(view: Id): Viewed | undefined {
  return read()[articles.getActiveFqdn()]?.[view];
}

export function rememberSlides(view: Id, stamp: unknown, slides: string[]): void {
  const all = read();
  const host = articles.getActiveFqdn();
  const earlier = all[host]?.[view]?.s ?? [];
  all[host] = { ...all[host], [view]: { ts: stamp, s: [...new Set([...earlier, ...slides])] } };
  storage.set(KEY, JSON.stringify(all));
}

const read = (): ViewedSlides => ({ ...parseJson(storage.get(KEY)) });
