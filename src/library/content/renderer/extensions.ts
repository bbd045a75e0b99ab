import { isOn } from '../../../pure/flag';
import { registered } from '../../../pure/registry';
import type { Args } from './args';

type Extension = (element: JQuery, args: Args, data: any) => JQuery;

/** Lets plug-ins change an element whose template has run. */
export function pluginization(kind: string, element: JQuery, args: Args, data: any): JQuery {
  const extensions: Record<string, Extension> = registered('$KESTO_EXTEND_TEMPLATES', 'mobile', kind) ?? {};
  return Object.keys(extensions).reduce(
    (extended, name) => extendBy(kind, name, extended, args, data) ?? extended,
    element,
  );
}

/**
 * The element as one extension leaves it, or nothing when there is none of that name or its condition isn't met. One that
 * fails leaves the element as it was.
 */
export function extendBy(kind: string, name: string, element: JQuery, args: Args, data?: any): JQuery | undefined {
  const extend: Extension | undefined = registered('$KESTO_EXTEND_TEMPLATES', 'mobile', kind, name);
  if (!extend || !isMet(registered('$KESTO_EXTEND_TEMPLATES_CONDITION', 'mobile', kind, name))) return undefined;
  try {
    return elementFrom(extend(element, args, data), element);
  } catch (error) {
    console.warn(`kesto_call_templates for mobile template: ${kind} failed : `, error);
    return element;
  }
}

/**
 * What a plug-in has made of an element. Most change it in place, and return nothing, or the part that their last call
 * was about. What is no element counts as a failure: whoever drew on with it would lose the whole list or bar.
 */
export function elementFrom(answer: any, element: any): any {
  if (!element?.jquery || answer === undefined || answer === null) return answer ?? element;
  const made: JQuery = answer.jquery ? answer : $(typeof answer === 'string' ? $.parseHTML(answer) : answer);
  const [first] = made;
  if (first && !first.nodeType) throw new TypeError('It returns a promise or the like in place of an element.');
  const isPart = first !== element[0] && element[0]?.contains(first);
  return isPart ? element : made;
}

/** A condition that can't be tested doesn't hold back the extension. */
function isMet(condition?: () => unknown): boolean {
  try {
    return !condition || isOn(condition());
  } catch {
    return true;
  }
}
