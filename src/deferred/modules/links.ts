import type { Id } from './definition';

// Texts name a module's view, workflow or form as "GC-M3V12", "GC-M3W44" and "GC-M3F5".

export const moduleViewLink = (moduleId: Id, viewId: Id): string => `GC-M${moduleId}V${viewId}`;

export const moduleFormName = (moduleId: Id, formId: Id): string => `GC-M${moduleId}F${formId}`;

export function getDataFromUniqueViewLink(link: unknown): { moduleId: string; viewId: string } {
  const [moduleId, viewId] = split(link, 'V');
  return { moduleId, viewId };
}

export function getDataFromUniqueWorkflowLink(link: unknown): { moduleId: string; workflowId: string } {
  const [moduleId, workflowId] = split(link, 'W');
  return { moduleId, workflowId };
}

export function getDataFromUniqueFormLink(link: unknown): { moduleId: string; formId: string } {
  const [moduleId, formId] = split(link, 'F');
  return { moduleId, formId };
}

/** What stands behind the second id stays a part of it. */
function split(link: unknown, letter: string): [moduleId: string, id: string] {
  const text = String(link || '');
  const [moduleId] = text.replace('GC-M', '').split(letter);
  return [moduleId, text.replace(`GC-M${moduleId}${letter}`, '')];
}
