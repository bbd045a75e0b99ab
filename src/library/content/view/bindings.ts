import { camelize, normalizeClass, normalizeStyle, patchProp, toDisplayString, toHandlerKey } from 'vue';
import type { Instance } from './view';

/** Brings elements up to date with their instance. The first time it also lets them answer events. */
export type Draw = (instance: Instance) => void;

/** Finds an element by its place among all inside the outermost one, which itself is at -1. */
type ElementAt = (place: number) => Element;

interface Binding {
  place: number;
  /** What it writes, as Vue's patches call it. */
  name: string;
  code: string;
}

/** What the bindings of a template come to for the instance that they are called with. */
interface Functions {
  read(this: object): unknown[];
  answers: ((this: object, event: Event) => unknown)[][];
}

export const isBinding = (name: string): boolean => /^(v-|:|@|#)/.test(name);

/** Which attributes write what. */
const CONTENT: Record<string, string> = { 'v-text': 'textContent', 'v-html': 'innerHTML' };
const VALUE = /^(?:v-bind)?:(?!(?:key|ref)$)([\w-]+)$/;
const EVENT = /^(?:v-on:|@)([\w-]+)((?:\.(?:stop|prevent|self))*)$/;

const GUARDS: Record<string, string> = {
  stop: '$event.stopPropagation();',
  prevent: '$event.preventDefault();',
  self: 'if ($event.target !== $event.currentTarget) return;',
};

/**
 * Reads the bindings of an element and of all inside it, and returns what gives them to it or to its copies. Nothing comes
 * back if one of them does more than to write a value or to answer an event.
 */
export function readBindings(root: Element, inside: Element[]): ((elementAt: ElementAt) => Draw) | undefined {
  const values: Binding[] = [];
  const events: Binding[] = [];
  const fieldValues: Binding[] = [];
  const rewritten = new Set<Element | null>();
  for (const [place, element] of [[-1, root] as const, ...inside.entries()]) {
    // Where a binding writes all content anew, those inside are of no use.
    if (rewritten.has(element.parentElement)) {
      rewritten.add(element);
      continue;
    }
    const found = new Map<string, string[]>();
    for (const attribute of element.getAttributeNames().filter(isBinding)) {
      const expression = element.getAttribute(attribute)?.trim() ?? '';
      const [, event, guards] = attribute.match(EVENT) ?? [];
      const name = event ? toHandlerKey(camelize(event)) : (CONTENT[attribute] ?? attribute.match(VALUE)?.[1]);
      if (!name) return undefined;
      // A binding without an expression means the member of its own name.
      const member = CONTENT[attribute] ? '""' : camelize(name);
      const code = event ? answer(expression, guards) : `(${expression || member}\n)`;
      found.set(name, [...(found.get(name) ?? []), code]);
      if (CONTENT[attribute]) rewritten.add(element);
    }
    for (const [name, codes] of found) {
      const isMerged = /^(class|style)$/.test(name);
      if (isMerged && element.hasAttribute(name)) codes.unshift(JSON.stringify(element.getAttribute(name)));
      if (/^on[A-Z]/.test(name)) events.push({ place, name, code: `[${codes}]` });
      else if (name === 'value') fieldValues.unshift({ place, name, code: codes[0] });
      else values.push({ place, name, code: isMerged && codes[1] ? `[${codes}]` : codes[0] });
    }
  }
  // A field takes only what its type, its range or its options allow.
  values.push(...fieldValues);
  let functions: Functions | undefined;
  const compiled = (): Functions => {
    functions ??= compileAll(values, events);
    return functions;
  };
  return (elementAt) => bind(compiled, values, events, elementAt);
}

function bind(compiled: () => Functions, values: Binding[], events: Binding[], elementAt: ElementAt): Draw {
  const elements = values.map(({ place }) => elementAt(place));
  const shown: unknown[] = [];
  let isAnswering = false;
  return (instance) => {
    const { read, answers } = compiled();
    for (const [index, { place, name }] of isAnswering ? [] : events.entries())
      patchProp(
        elementAt(place),
        name,
        null,
        answers[index].map((answer) => answer.bind(instance)),
      );
    isAnswering = true;
    const now = readAll(instance, read, values);
    for (let index = 0; index < values.length; index++) {
      if (now[index] === FAILED) continue;
      const { name } = values[index];
      const value = NORMAL[name] ? NORMAL[name](now[index]) : now[index];
      // A guest may have typed into a field meanwhile, and a record of styles may hold others.
      if (index in shown && Object.is(value, shown[index]) && name !== 'value' && name !== 'style') continue;
      write(elements[index], name, shown[index], value);
      shown[index] = value;
    }
  };
}

const FAILED = Symbol('failed');

/** Plug-ins extend articles and bars: a binding that fails leaves its element as it is, and the others go on. */
function readAll(instance: Instance, read: Functions['read'], values: Binding[]): unknown[] {
  try {
    return read.call(instance);
  } catch {
    const apart = values.map((value) => ({ ...value, code: `() => ${value.code}` }));
    return compile(apart, [])
      .read.call(instance)
      .map((readOne) => {
        try {
          return (readOne as () => unknown)();
        } catch (error) {
          console.error(error);
          return FAILED;
        }
      });
  }
}

const NORMAL: Record<string, (value: any) => unknown> = {
  class: normalizeClass,
  style: normalizeStyle,
  textContent: toDisplayString,
};

/** False takes an attribute away, save where it is a value of its own, and writes no markup. */
export function write(element: Element, name: string, old: unknown, value: any): void {
  const next = value === false && !/^(contenteditable|draggable|spellcheck)$/.test(name) ? null : value;
  if (name !== 'innerHTML') patchProp(element, name, old, next, element instanceof SVGElement ? 'svg' : undefined);
  // Most texts that may hold markup hold none, and the parser is slow to find that out.
  else if (/[<&\r]/.test(next)) element.innerHTML = next;
  else element.textContent = next;
}

const FUNCTION =
  /^[\w$\x80-\uffff]+(\??\.[\w$\x80-\uffff]+|\[[^\]]+\]+)*$|^(async\s*)?(\([^)]*\)|[\w$]+)\s*=>|^(async\s+)?function\b/;

/** The function that answers an event: what the binding names or writes is called, anything else is run. */
function answer(expression: string, guards: string): string {
  const steps = guards.split('.').map((guard) => GUARDS[guard] ?? '');
  if (FUNCTION.test(expression)) steps.push(`return _call(${expression}, this, $event)`);
  else steps.push(expression.includes(';') || !expression ? expression : `return (${expression})`);
  return `function ($event) { with (this) { ${steps.join('')} } }`;
}

const call = (answer: unknown, instance: object, event: Event): unknown =>
  typeof answer === 'function' ? answer.call(instance, event) : undefined;

/** Owners and plug-ins write bindings too: one that nobody can read writes nothing, and the others go on. */
function compileAll(values: Binding[], events: Binding[]): Functions {
  try {
    return compile(values, events);
  } catch {
    const readable = (instead: string) => (binding: Binding) => {
      try {
        compile([binding], []);
        return binding;
      } catch (error) {
        console.error(`The binding ${binding.code} can't be read.`, error);
        return { ...binding, code: instead };
      }
    };
    return compile(values.map(readable('undefined')), events.map(readable('[]')));
  }
}

function compile(values: Binding[], events: Binding[]): Functions {
  const [reads, answers] = [values, events].map((bindings) => bindings.map(({ code }) => code).join());
  const code = `{ read: function () { with (this) { return [${reads}] } }, answers: [${answers}] }`;
  return new Function('missing', '_call', `with (missing) { return ${code} }`)(MISSING, call);
}

/** Expressions find the instance's members first, then the page's names. What neither has is undefined. */
export const MISSING = new Proxy(
  {},
  {
    has: (_target, name) => typeof name === 'string' && !name.startsWith('_') && !(name in globalThis),
    get: () => undefined,
  },
);
