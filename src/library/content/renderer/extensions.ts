import { isOn } from '../../../pure/flag';
import { registered } from '../../../pure/registry';
import type { Args } from './args';

type Extension = (element: JQuery, args: Args, data: any) => JQuery;

/** Lets plug-ins change an element whose template has run. One that fails leaves the element as it was. */
export function pluginization(kind: string, element: JQuery, args: Args, data: any): JQuery {
  let extended = element;
  for (const [name, extend] of Object.entries<Extension>(registered('$KESTO_EXTEND_TEMPLATES', 'mobile', kind) ?? {})) {
    if (!isMet(registered('$KESTO_EXTEND_TEMPLATES_CONDITION', 'mobile', kind, name))) continue;
    try {
      extended = extend(extended, args, data);
    } catch (error) {
      console.warn(`kesto_call_templates for mobile template: ${kind} failed : `, error);
    }
  }
  return extended;
}

/** A condition that can't be tested doesn't hold back the extension. */
function isMet(condition?: () => unknown): boolean {
  try {
    return !condition || isOn(condition());
  } catch {
    return true;
  }
}
