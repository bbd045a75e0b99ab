import { isRecord } from '../../../pure/deep-merge';
import { type Drawing, newDrawing } from './drawing';
import { elementFrom } from './extensions';
import { temp } from './state';

/** A template of the app, or a block that templates share. It adds to the element, and returns it. */
export type Template = (element: JQuery, drawing: Drawing, option?: any) => JQuery;

/** The same as the registries hold it, and as plug-ins write and call it. Templates get the args third, blocks an option. */
export type Entry = (id: any, element: JQuery, third?: any) => JQuery;

const templates = new WeakMap<Entry, Template>();

/** Makes the entry of one of the app's templates. A plug-in that calls it means the element that is being drawn. */
export function entryOf(template: Template): Entry {
  const entry: Entry = (id, element, third) => {
    const args = { bind: {}, ...temp.currentArgs, ...(isRecord(third) && third) };
    return template(element, newDrawing(id, temp.currentData, args, temp.columnNames), third);
  };
  templates.set(entry, template);
  return entry;
}

export function entriesOf<Name extends string>(named: Record<Name, Template>): Record<Name, Entry> {
  const entries = Object.entries<Template>(named).map(([name, template]) => [name, entryOf(template)]);
  return Object.fromEntries(entries);
}

/** The app's own template behind an entry. That of a plug-in has none. */
export const templateOf = (entry: Entry): Template | undefined => templates.get(entry);

/** Fills an element by an entry of the registries, whoever brought it. */
export function fill(entry: Entry, element: JQuery, drawing: Drawing): JQuery {
  const template = templateOf(entry);
  return template ? template(element, drawing) : elementFrom(entry(drawing.id, element, drawing.args), element);
}

/** Adds a block that the templates of a type share. Plug-ins may have replaced it. */
export function addBlock(type: string, name: string, element: JQuery, drawing: Drawing, option?: unknown): JQuery {
  const blocks: Record<string, Entry> = (vrel.play.templates as Record<string, any>)[type]._all;
  const template = templateOf(blocks[name]);
  if (template) template(element, drawing, option);
  else blocks[name](drawing.id, element, option);
  return element;
}
