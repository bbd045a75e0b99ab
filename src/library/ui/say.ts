import { div } from './elements/element';

const PAUSE = 100;
const KEPT = 5000;

let region: HTMLElement | undefined;
let words: ShadowRoot | undefined;

/**
 * Tells of a change those who don't see it. The region lasts: screen readers pass over one that comes with its words.
 * These stand in a root of their own, where no design shows them and no search of the page finds them twice.
 */
export function say(text: string): void {
  region ??= div('kesto-said', '', { role: 'status' })[0];
  words ??= region.attachShadow({ mode: 'closed' });
  if (!region.isConnected) document.body.append(region);
  const line = document.createElement('p');
  line.textContent = text;
  setTimeout(() => words?.append(line), PAUSE);
  setTimeout(() => line.remove(), KEPT);
}

/** What a search or a filter has left of a list. */
export const sayHits = (hits: number): void => say(hits ? `${label('results')}: ${hits}` : label('no_results'));
