import { escapeHtml } from '../../../../src/pure/escape-html';
import type { Row } from '../../../business/content';

// Writes module records as the business's designer would store them.

/** A module that the page "Tools" leads to. Ids of views and workflows begin with the module's: they are the project's. */
export interface Tool {
  id: string;
  /** The view that its entry opens, and what the entry says below the view's name. */
  viewId: string;
  about: string;
  record: Row;
  /** Of its table, by id. */
  rows?: Row;
  /** What a new row holds besides the values of its form. */
  newRow?: Row;
  /** By name: "GC-M<id>F<number>". */
  forms?: Row;
}

export const words = (en: string, de = en, fr = en): string => JSON.stringify({ en, de, fr });

/** Something that was placed in a view. Its styles and arguments go by its id. */
export function element(id: string, kind: string, inside: string | string[] = '', marks: Row = {}): string {
  const { class: classes = '', ...data } = { id, designer: id, ...(kind && { element: kind }), ...marks } as Row;
  const attributes = Object.entries(data).map(([name, value]) => ` data-${name}="${value}"`);
  return `<div class="kesto-htmlgen-ele ${classes}"${attributes.join('')}>${[inside].flat().join('')}</div>`;
}

export const text = (id: string, said: string, kind = 'text', marks?: Row): string =>
  element(id, kind, `<kesto-htmlgen-ele data-locale="${escapeHtml(said)}"></kesto-htmlgen-ele>`, marks);

export const button = (id: string, said: string): string => text(id, said, 'button');

/** The styles of one size, from rules by element. */
export const styles = (rules: Record<string, Record<string, string>>): Row =>
  Object.fromEntries(
    Object.entries(rules).flatMap(([id, rule]) =>
      Object.entries(rule).map(([name, value]) => [`${id}::${name}`, value]),
    ),
  );

/** Each flow follows the success of the one before, unless it says otherwise. Flow 2 of workflow 410 is 4102. */
export function workflow(id: number | string, flows: Row[], workflow_type = 'button'): Row {
  const chained = flows.map((flow, place) => [
    `${id}${place + 1}`,
    { flow_chain: place ? `${id}${place}` : '', flow_condition: place ? 'onSuccess' : '', ...flow },
  ]);
  return { workflow_type, flows: Object.fromEntries(chained) };
}
