import { isRecord } from '../../../pure/deep-merge';
import { parseJson } from '../../../pure/json';
import { own } from '../../../pure/own';
import { screens } from '../../ui/screens';
import { lightenNames } from './dark-ground';
import { declare, usable } from './declare';
import { olderParts } from './older-parts';
import { writer } from './writer';

type Bag = Record<string, any>;

/** By size, then by selector: what is declared. */
type Rules = Record<string, Map<string, string[]>>;

/** What an entry of a design is about. */
interface Entry {
  /** A word of the element's state, in which alone the entry counts. */
  state?: string;
  /** A part of the element; the empty text is the element itself. */
  part: string;
  property: string;
}

/** These stand outside the pages, whose designs differ. */
const BARS = ['bars', 'headers'];

/**
 * Writes the style sheet of a design, which holds values by group, element, page design, size and entry. `scope` selects
 * the area of the page that it is for.
 */
export function writeDesign(design: unknown, scope: string): string {
  const { ':classes': classes, ...groups } = parseJson(design) as Bag;
  const rules: Rules = {};
  for (const [group, elements] of records(groups))
    for (const [id, designs] of records(elements)) {
      if (id === 'default' || id === 'UNKNOWN') continue;
      for (const [page, sizes] of records(designs))
        for (const [size, entries] of records(sizes))
          write(rules, size, entries, elementIn(scope, group, page, id), group, classes);
    }
  // What was designed for one element, for all of its group. The element's own rules are stronger.
  for (const [group, elements] of records(groups))
    for (const [page, sizes] of records(elements.default))
      for (const [size, { $$META$$: meta }] of records(sizes)) {
        const entries = own<any>(elements, meta?.origin)?.[page]?.[size];
        write(rules, size, entries, elementIn(scope, group, page), group, classes);
      }
  // A design that paints grounds itself has its names on those.
  if (!JSON.stringify(groups).includes('background')) for (const ofSize of Object.values(rules)) lightenNames(ofSize);
  return sheetOf(rules);
}

/** The members that are records themselves. A design may hold others, such as the order of a page. */
const records = (value: unknown): [string, Bag][] =>
  isRecord(value) ? Object.entries(value).filter(([, member]) => isRecord(member)) : [];

function elementIn(scope: string, group: string, page: string, id?: string): string {
  const element = `${id === undefined ? '' : `[data-id="${id}"]`}[data-designer-group="${group}"]`;
  if (BARS.includes(group)) return `${scope} ${element}`;
  // A page's content area carries the name of its design itself.
  return `${scope} [data-design='${page}']${group.includes('containers') ? '' : ' '}${element}`;
}

function write(rules: Rules, size: string, entries: unknown, element: string, group: string, classes: Bag): void {
  if (!own(screens.designMediaQuerys as Bag, size) || !isRecord(entries)) return;
  rules[size] ??= new Map();
  const add = (selector: string, declarations: string[]): void => {
    const all = rules[size].get(selector) ?? [];
    all.push(...declarations.map((text) => (text.trim().endsWith(';') ? text : `${text};`)));
    rules[size].set(selector, all);
  };
  for (const [key, value] of Object.entries(entries)) {
    if (key === '$$META$$') continue;
    const { state, part, property } = readKey(key);
    const stated = state && group !== 'headers' ? `${element}[data-designer-state~="${state}"]` : element;
    if (property === 'classes') addClasses(add, stated, part, value, classes);
    else if (property === 'css') add(partOf(stated, part), [String(value)]);
    else {
      const fitting = writer.designResponsiveFixer(size, property, String(usable(property, value)));
      add(partOf(stated, part), declare(property, fitting));
    }
  }
}

/** `{"state":"active"}div.art-title:color` */
function readKey(key: string): Entry {
  const end = key.includes('{"state"') ? key.indexOf('}') + 1 : 0;
  const [part, property = ''] = key.slice(end).split(':');
  return { state: parseJson(key.slice(key.indexOf('{'), end)).state, part, property };
}

function partOf(element: string, part: string): string {
  const name = own(olderParts, part);
  if (name) return `${element} [data-designer="${name}"]`;
  const inner = part.replace(/\$\$(before|after)/g, '').trim();
  const pseudo = /\$\$(before|after)/.exec(part);
  return `${element}${inner && ` ${inner}`}${pseudo ? `::${pseudo[1]}` : ''}`;
}

/** Classes are named sets of values, for the part or for what lies in the element. */
function addClasses(
  add: (selector: string, declarations: string[]) => void,
  element: string,
  part: string,
  names: unknown,
  classes: Bag,
): void {
  for (const name of Object.values(parseJson(names)).map(String))
    for (const [key, value] of Object.entries(own<Bag>(classes, name) ?? {})) {
      const isOfPart = name.startsWith(':');
      const [inner, property] = isOfPart ? [part, key] : key.split(':');
      add(`${element} ${inner}`.trim(), [`${property}:${usable(property, value)}`]);
    }
}

function sheetOf(rules: Rules): string {
  const sizes = Object.entries(rules).map(([size, ofSize]) => {
    const written = [...ofSize].map(([selector, declarations]) => `${selector} { ${declarations.join(' ')} }`);
    return `${(screens.designMediaQuerys as Bag)[size]} { ${written.join(' ')} }`;
  });
  return sizes.join(' ');
}
