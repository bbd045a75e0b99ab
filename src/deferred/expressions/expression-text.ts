import { own } from '../../pure/own';
import { workflowExpressionList } from './kinds';

/**
 * An expression is written "{title (KEY:p1:p2:p3:p4)}", and may name a data action behind p4. It ends with ")}" and
 * begins at the nearest "{" before that, so braces of style sheets and JSON around it do no harm.
 */
export const EXPRESSION = /\{([^{]*?\))\}/g;

/** `fn` gets what stands between the braces. */
export function kesto_engine_foreach_expression(text: unknown, fn: (inner: string) => void): void {
  for (const [, inner] of String(text ?? '').matchAll(EXPRESSION)) fn(inner);
}

/** Key, parameters and data action. The title is for people, and may hold brackets and colons of its own. */
export function kesto_engine_get_expression(inner: string): string[] {
  return inner.slice(inner.lastIndexOf('(') + 1, -1).split(':');
}

type Part = string | number | null | undefined;

export function createWorkflowExpression(
  kind: string,
  title: Part,
  p1?: Part,
  p2?: Part,
  p3?: Part,
  p4?: Part,
): string {
  const key = own(workflowExpressionList, kind)?.key;
  if (!key) throw new Error(`Workflow Expression <${kind}> is nowhere listed! Cannot continue!`);
  return `{${title ?? ''} (${[key, p1, p2, p3, p4].join(':')})}`;
}
