import { deepMerge } from '../../../pure/deep-merge';
import { own } from '../../../pure/own';
import { attr } from '../../ui/elements/element';
import { set } from '../view/observe';
import type { PlayArgs } from './args';
import { columns } from './columns';

type Bag = Record<string, any>;

/** What every renderer does, in this order. Plug-ins that draw elements of their own use the steps too. */
export const steps = {
  prepare(table: string, id: unknown): any {
    columns.setColumnNames(table);
    return columns.setData(table, id);
  },

  apply_args(element: JQuery, args: PlayArgs): JQuery {
    for (const [name, value] of Object.entries(args)) if (name.includes(':')) attr(element, { [name]: value });
    if (args.class) element.addClass(args.class);
    return (args.append ?? []).reduce((changed, append) => append(changed), element);
  },

  /** The methods of all elements, of the type, of the template, then the caller's: later ones win. */
  getMethods(type: string, key: string, args: PlayArgs): Bag {
    // Copies, for plug-ins keep records there in which each element notes what is its own.
    const methods = deepMerge({} as Bag, ...levels('methods', type, key));
    for (const [name, handler] of Object.entries(args.bind ?? {})) methods[`click_${name}`] = handler;
    return Object.assign(methods, args.methods);
  },

  getWatchers(type: string, key: string): Bag {
    const [all, ofType, ofTemplate] = levels('watchers', type, key);
    if (typeof ofTemplate !== 'function') return deepMerge({}, all, ofType, ofTemplate);
    ofTemplate();
    return deepMerge({}, all, ofType);
  },

  /** Adds to the row what its instance needs beside it. */
  getData<Data extends Bag>(data: Data, type: string, key: string, args: PlayArgs): Data {
    const [, ofType, ofTemplate] = levels('properties', type, key);
    for (const [name, value] of Object.entries({ ...ofTemplate, ...ofType, ...args.data })) set(data, name, value);
    return data;
  },

  kestoin_extensions(kind: string, element: JQuery, data: any): JQuery {
    return kesto_call_templates('mobile', kind, element, data, true);
  },
};

/** What a registry holds for all elements, for the type and for the template. */
function levels(kind: 'methods' | 'watchers' | 'properties', type: string, key: string): any[] {
  const registry = vrel.play[kind] as Record<string, any>;
  const ofType = own(registry, type);
  return [own(registry, '_all'), own(ofType, '_all'), own(ofType, key)];
}
