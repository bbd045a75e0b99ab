import { deferredScripts } from '../../core/deferred-scripts';
import { type Draw, isBinding, readBindings } from './bindings';

/** How an element becomes live. */
interface Plan {
  /** Missing where parts come and go. */
  bind: ReturnType<typeof readBindings>;
  marked: { place: number; names: string[] }[];
}

/** Takes the bindings over from an element. It is kept with all inside it; only what is bound follows the instance. */
export function takeTemplate(root: Element): Draw {
  const copy = copies.get(root);
  copies.delete(root);
  const inside = copy?.inside ?? root.querySelectorAll('*');
  const { bind, marked } = copy?.plan ?? planOf(root, inside);
  if (!bind) return drawStructure(root);
  if (!copy?.isBare) removeBindings(root, inside, marked);
  return bind((place) => inside[place] ?? root);
}

/** Few elements have parts that come and go, so what draws them is fetched for the first. */
function drawStructure(root: Element): Draw {
  let draw: Draw | undefined;
  return (instance) => {
    try {
      draw ??= deferredScripts.now('structure').takeStructure(root);
    } catch (error) {
      // Nothing was read that could change, so the element would never be drawn again.
      if (!deferredScripts.isThere('structure')) deferredScripts.when('structure', () => instance.$forceUpdate());
      throw error;
    }
    draw(instance);
  };
}

interface Copy {
  plan: Plan;
  /** Others may change one that isn't bare: it has its bindings until it comes alive. */
  isBare: boolean;
  /** As the plan counts them, wherever they are put before the copy comes alive. */
  inside: NodeListOf<Element>;
}
/** Those that haven't come alive yet. */
const copies = new WeakMap<Element, Copy>();

/** Makes a function that copies an element, bindings included, as often as a list needs it. */
export function copier(original: HTMLElement, isExtended = false): () => HTMLElement {
  const inside = original.querySelectorAll('*');
  const plan = planOf(original, inside);
  const isBare = !isExtended && !!plan.bind;
  if (isBare) removeBindings(original, inside, plan.marked);
  return () => {
    const copy = original.cloneNode(true) as HTMLElement;
    copies.set(copy, { plan, isBare, inside: copy.querySelectorAll('*') });
    return copy;
  };
}

const EVERYTHING = { subtree: true, childList: true, attributes: true, characterData: true };

/** Lets others change an element before it comes alive. A copy that they have changed is read like any other element. */
export function lend(element: JQuery, extend: () => JQuery): JQuery {
  if (copies.get(element[0])?.isBare !== false) return extend();
  const changes = new MutationObserver(() => {});
  changes.observe(element[0], EVERYTHING);
  const extended = extend();
  if (changes.takeRecords().length) copies.delete(element[0]);
  changes.disconnect();
  return extended;
}

/** By markup: what is drawn again and again is read once. */
const plans = new Map<string, Plan>();
const MOST = 500;

function planOf(root: Element, inside: NodeListOf<Element>): Plan {
  // The other attributes of the outermost element differ from row to row.
  const names = root.getAttributeNames();
  const bound = names.filter(isBinding).join();
  const own = names.filter((name) => isBinding(name) || (/^(class|style)$/.test(name) && bound.includes(name)));
  const markup = `${JSON.stringify(own.map((name) => [name, root.getAttribute(name)]))}${root.innerHTML}`;
  let plan = plans.get(markup);
  if (!plan) {
    const marked = [[-1, root] as const, ...inside.entries()]
      .map(([place, element]) => ({ place, names: element.getAttributeNames().filter(isBinding) }))
      .filter(({ names }) => names.length);
    plan = { bind: readBindings(root, [...inside]), marked };
    if (plans.size >= MOST) plans.clear();
    plans.set(markup, plan);
  }
  return plan;
}

function removeBindings(root: Element, inside: NodeListOf<Element>, marked: Plan['marked']): void {
  for (const { place, names } of marked) for (const name of names) (inside[place] ?? root).removeAttribute(name);
}
