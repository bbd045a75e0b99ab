import { hasOwn } from '../../pure/own';

/** Several forms and tables may share one table of the cache: its name, for one of theirs. */
export function getElementType(name: string): string {
  const types = Object.entries(window.$KESTO_ELEMENT_TYPES ?? {});
  return types.find(([, names]) => hasOwn(names, name))?.[0] ?? name;
}
