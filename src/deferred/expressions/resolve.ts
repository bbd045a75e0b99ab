import { deepMerge, isRecord } from '../../pure/deep-merge';
import { escapeHtml } from '../../pure/escape-html';
import { isOn } from '../../pure/flag';
import { parseJson } from '../../pure/json';
import { isUnset, type Unset } from '../../pure/nothing';
import { registered } from '../../pure/registry';
import { withCalculations } from './calc';
import { EXPRESSION, kesto_engine_get_expression } from './expression-text';
import { type Place, workflowExpressionList } from './kinds';

/**
 * A text with values in place of its expressions, and its "calc(...)" worked out. Of a record or list, also as JSON
 * text, the members that are texts are resolved. Nothing is escaped: this is for links, conditions and parameters.
 */
export function WorkflowExpressionResolver(value: unknown, place?: Place | Unset): any {
  const resolve = (member: unknown): unknown =>
    typeof member === 'string' ? resolveText(member, place || {}) : member;
  const resolveMembers = (members: object): object =>
    Array.isArray(members)
      ? members.map(resolve)
      : Object.fromEntries(Object.entries(members).map(([name, member]) => [name, resolve(member)]));

  if (isRecord(value) || Array.isArray(value)) return resolveMembers(deepMerge({ value: {} }, { value }).value);
  if (typeof value !== 'string') return value;
  // Conditions of long lists come here with plain words, and a parser that throws is slow.
  const members = /^\s*[[{]/.test(value) ? parseJson(value) : {};
  return Object.keys(members).length ? JSON.stringify(resolveMembers(members)) : resolve(value);
}

/** The same for markup that the business has written: values of others show as the characters that they are. */
export function resolveMarkup(markup: string, place: Place = {}): string {
  return resolveText(markup, place, escapeHtml);
}

/** In one pass, so that a guest who types an expression gets no answer to it. */
function resolveText(text: string, place: Place, writeForeign = (value: string) => value): string {
  const withValues = text.replace(EXPRESSION, (expression, inner) => {
    const [key, p1 = '', p2 = '', p3 = '', p4 = '', action = ''] = kesto_engine_get_expression(inner);
    const kind = Object.values(workflowExpressionList).find((listed) => listed.key === key);
    if (!kind) return expression;

    const value = afterAction(action, kind.value([p1, p2, p3, p4], place) ?? '');
    const written = isOn(place.returnZero) && isUnset(value) ? '0' : asText(value);
    return kind.isMarkup ? written : writeForeign(written);
  });
  return withCalculations(withValues);
}

function afterAction(name: string, value: unknown): unknown {
  const action = registered('KestovaEngineDataActions', name);
  try {
    return action ? action.fn(value) : value;
  } catch (error) {
    console.warn(`The data action "${name}" failed.`, error);
    return value;
  }
}

/** A list is written as the servers write ids, with commas; a record as they write texts in several languages. */
const asText = (value: unknown): string => (isRecord(value) ? JSON.stringify(value) : String(value ?? ''));
