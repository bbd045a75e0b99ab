import { whenRemoved } from '../../ui/when-removed';
import type { Loader } from '.';

/** By id, the newest table that is still on the page, or else the last one that was. */
export const instances: Record<string, Loader> = Object.create(null);

const standing = new Set<Loader>();
const lastIn = new WeakMap<Element, Loader>();

export function register(paged: Loader): void {
  const [container] = $(paged.args.container);
  if (container) lastIn.set(container, paged);
  instances[paged.id] = paged;
  standing.add(paged);
  whenRemoved(paged.frame, () => {
    standing.delete(paged);
    const behind = [...standing].filter(({ id, frame }) => id === paged.id && frame[0].isConnected).pop();
    if (behind && instances[paged.id] === paged) instances[paged.id] = behind;
  });
}

/** Whose search, filters and sort a new table takes over. A list that is drawn again behind a dialog keeps its own. */
export function earlierLoader({ id, args }: Loader): Loader | undefined {
  const [newest, here] = [instances[id], lastIn.get($(args.container)[0])];
  return standing.has(newest) && here?.id === id ? here : newest;
}
