import { compile } from '@vue/compiler-dom';
import type { VNode } from 'vue';
import * as helpers from './template-helpers';

type Render = (scope: object, cache: unknown[]) => VNode;

/** How an element becomes live. */
interface Plan {
  render: Render;
  steps: Step[];
}

/** One of the elements that the template takes over. */
interface Step {
  /** Names it in the template. */
  key: string;
  /** Its place among all elements inside; the outermost is at -1. */
  place: number;
  bindings: string[];
  /** Its content comes and goes, and so must be left to the instance. */
  isEmptied: boolean;
}

/**
 * Takes the bindings over from an element. The element is kept with all inside it: `render` names by key which of them it
 * means.
 */
export function takeTemplate(root: Element): { render: Render; kept: Map<unknown, Element> } {
  const inside = root.querySelectorAll('*');
  const copy = copies.get(root);
  const { render, steps } = copy?.plan ?? planOf(root, inside);
  if (!copy?.isBare) removeBindings(root, inside, steps);
  const kept = new Map(steps.map(({ key, place }) => [key, inside[place] ?? root]));
  for (const { key, isEmptied } of steps) if (isEmptied) (kept.get(key) as Element).textContent = '';
  return { render, kept };
}

/** Copies whose plan is known. Those that others may change aren't bare: they have their bindings until they come alive. */
const copies = new WeakMap<Element, { plan: Plan; isBare: boolean }>();

/** Makes a function that copies an element, bindings included, as often as a list needs it. */
export function copier(original: HTMLElement, isExtended = false): () => HTMLElement {
  const inside = original.querySelectorAll('*');
  const known = { plan: planOf(original, inside), isBare: !isExtended };
  if (known.isBare) removeBindings(original, inside, known.plan.steps);
  return () => {
    const copy = original.cloneNode(true) as HTMLElement;
    copies.set(copy, known);
    return copy;
  };
}

const EVERYTHING = { subtree: true, childList: true, attributes: true, characterData: true };
const changes = new MutationObserver(() => {});

/** Lets others change an element before it comes alive. A copy that they have changed is read like any other element. */
export function lend(element: JQuery, extend: () => JQuery): JQuery {
  if (!copies.has(element[0])) return extend();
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
  // The plain attributes of the outermost element differ from row to row.
  const markup = `${root.localName}${boundAttributes(root).text}>${root.innerHTML}`;
  let plan = plans.get(markup);
  if (!plan) {
    plan = makePlan(root, [...inside]);
    if (plans.size >= MOST) plans.clear();
    plans.set(markup, plan);
  }
  return plan;
}

function removeBindings(root: Element, inside: NodeListOf<Element>, steps: Step[]): void {
  for (const { place, bindings } of steps) for (const name of bindings) (inside[place] ?? root).removeAttribute(name);
}

const isBinding = (name: string): boolean => /^(v-|:|@|#)/.test(name);

const quote = (text: string): string => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/"/g, '&quot;');

/** The bindings, and the plain class or style that a binding of the same name adds to. */
function boundAttributes(element: Element): { bindings: string[]; text: string } {
  const names = element.getAttributeNames();
  const bindings = names.filter(isBinding);
  const bound = bindings.join();
  const merged = names.filter((name) => /^(class|style)$/.test(name) && bound.includes(name));
  const written = [...merged, ...bindings].map((name) => ` ${name}="${quote(element.getAttribute(name) ?? '')}"`);
  return { bindings, text: written.join('') };
}

/** Writes the template of those elements that have bindings, or hold one that has. The instance knows of no others. */
function makePlan(root: Element, inside: Element[]): Plan {
  const live = new Set<Node | null>([root.parentNode]);
  for (const element of [root, ...inside])
    if (element.getAttributeNames().some(isBinding))
      for (let around: Node | null = element; !live.has(around); around = around?.parentNode ?? null) live.add(around);

  const steps: Step[] = [];
  const write = (node: Node): string => {
    if (!(node instanceof Element)) return node instanceof Text ? quote(node.data) : '';
    if (node.hasAttribute('v-for')) return node.outerHTML; // one becomes several: those are made new
    const { bindings, text } = boundAttributes(node);
    const isEmptied = [...node.children].some((child) => /v-(if|for)/.test(child.getAttributeNames().join()));
    const key = `kept-${steps.length}`;
    steps.push({ key, place: inside.indexOf(node), bindings, isEmptied });
    const content = [...node.childNodes].filter((child) => isEmptied || live.has(child)).map(write);
    // The compiler leaves style and script elements out; the kept element stands in for whatever the template names.
    const tag = /^(style|script)$/.test(node.localName) ? 'i' : node.localName;
    return `<${tag} key="${key}"${text}${content.length ? `>${content.join('')}</${tag}>` : '/>'}`;
  };
  return { render: compileTemplate(write(root)), steps };
}

/**
 * Text between braces is text: names and comments of guests stand in these elements, and must never run as an
 * expression. So the compiler gets delimiters that nobody can type.
 */
const DELIMITERS: [string, string] = ['\u0001\u0002', '\u0002\u0001'];

function compileTemplate(template: string): Render {
  const { code } = compile(template, { whitespace: 'preserve', delimiters: DELIMITERS, onError: console.warn });
  return new Function('Vue', 'missing', `with (missing) { ${code} }`)(helpers, MISSING);
}

/** Expressions find the instance's members first, then the page's names. What neither has is undefined. */
const MISSING = new Proxy(
  {},
  {
    has: (_target, name) => typeof name === 'string' && !/^(_|Vue$)/.test(name) && !(name in globalThis),
    get: () => undefined,
  },
);
