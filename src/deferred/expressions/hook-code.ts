import type { Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import { isPlainNumber } from '../../pure/plain-number';

/**
 * Stored definitions of forms and modules carry code as text. It runs here and nowhere else, and no value is ever
 * written into it: what guests have typed stays data. So ask `isHook` of the definition's own text, never of one
 * that holds a value already.
 */

type Code = string | ((...values: any[]) => any);

/** What the code knows by name. A function gets the same by position. */
type Named = Record<string, unknown>;

/** What marks in the code stand for: "$$name$$" for a member of `fields`, "%id%" for `id`. */
export interface Marks {
  fields?: Record<string, unknown>;
  id?: unknown;
}

const HOOK = 'eval:';

/** Whether a text of a definition is code. Labels must begin with the sign; some options may have it anywhere. */
export function isHook(text: unknown, where: 'start' | 'anywhere' = 'start'): text is `${string}eval:${string}` {
  return typeof text === 'string' && (where === 'start' ? text.startsWith(HOOK) : text.includes(HOOK));
}

/** Runs a text that `isHook`, or the function in its place. Errors are the caller's. */
export function runHook(hook: Code, named: Named = {}, marks?: Marks): any {
  return runCode(typeof hook === 'string' ? hook.replace(HOOK, '') : hook, named, marks);
}

/** Runs a hook that only listens, if there is one: when it fails, what it listens to goes on. */
export function tellHook(hook: Code | Unset, named?: Named): void {
  try {
    if (hook) runHook(hook, named);
  } catch (error) {
    console.warn('A hook fails.', error);
  }
}

const compiled = new Map<string, (...values: unknown[]) => any>();

/** Runs an option that is always code: an expression, statements, or a whole function. Errors are the caller's. */
export function runCode(code: Code, named: Named = {}, marks?: Marks): any {
  const values = Object.values(named);
  if (typeof code === 'function') return code(...values);

  const names = Object.keys(named);
  const key = `${names} ${Boolean(marks)} ${code}`;
  const run = compiled.get(key) ?? compile(marks ? withReads(code) : code, [...names, '$mark']);
  compiled.set(key, run);

  const result = run(...values, (mark: string, quoted: boolean) => read(marks ?? {}, mark, quoted));
  return typeof result === 'function' && WHOLE_FUNCTION.test(code) ? result(...values) : result;
}

const WHOLE_FUNCTION = /^\s*(function\b|(\([^()]*\)|[\w$]+)\s*=>)/;

function compile(code: string, names: string[]): (...values: unknown[]) => any {
  const withBody = (body: string): any => new Function(...names, body);
  try {
    return withBody(`return (${code.replace(/[\s;]+$/, '')}\n)`);
  } catch {
    // Statements that return nothing give the value of the last one, which only `eval` can tell.
    return withBody(/\breturn\b/.test(code) ? code : `return eval(${JSON.stringify(code)})`);
  }
}

const MARK = /\$\$[\w.-]+\$\$|%id%/g;
const QUOTED = /(['"`])(?:\\[\s\S]|(?!\1)[^\\])*\1/;
/** Comments and patterns, in which a quote begins no text. */
const UNREAD = /\/\/.*|\/\*[\s\S]*?\*\/|[(,=]\s*\/(?![*/])(?:\\.|[^\\/\n])+\//;
const PIECE = new RegExp(`${QUOTED.source}|(${UNREAD.source})|${MARK.source}`, 'g');

/** Turns each mark into a call that reads its value. A quoted text is cut open for it. */
function withReads(code: string): string {
  return code.replace(PIECE, (piece, quote?: string, unread?: string) => {
    if (unread) return piece;
    if (!quote) return `$mark('${piece}')`;
    if (quote === '`') return piece.replace(MARK, (mark) => `\${$mark('${mark}', true)}`);
    const opened = piece.replace(MARK, (mark) => `${quote} + $mark('${mark}', true) + ${quote}`);
    return opened === piece ? piece : `(${opened})`;
  });
}

/** Rows hold their numbers as texts, but whoever writes `$$price$$ + 1` means to add. */
function read({ fields, id }: Marks, mark: string, quoted: boolean): unknown {
  const value = mark === '%id%' ? id : own(fields, mark.slice(2, -2));
  if (quoted) return value ?? '';
  return typeof value === 'string' && isPlainNumber(value) ? Number(value) : value;
}
