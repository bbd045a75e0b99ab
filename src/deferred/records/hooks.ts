import { eachListed } from '../../pure/each-listed';
import { registered } from '../../pure/registry';
import { runCode } from '../expressions/hook-code';
import { storedForm } from './stored-forms';
import type { Write } from './write';

type Named = Record<string, unknown>;

/** Runs all functions that plug-ins have registered under a key. */
export function tellPlugins(key: string, ...values: unknown[]): void {
  eachListed<any, unknown>(registered('$KESTO_REGISTER_FUNCTION', key), key, ({ fn }) => fn(...values));
}

/** Runs code of a form's definition, in which "$$id$$" stands for the record's id. Code that fails gives nothing. */
export function runFormCode(code: unknown, named: Named, id: unknown): unknown {
  try {
    return code ? runCode(code as string, named, { fields: { id } }) : undefined;
  } catch (error) {
    console.warn('The code of a form fails.', error);
    return undefined;
  }
}

/** No condition is one that holds. */
export function holds(condition: unknown, named: Named, id: unknown): boolean {
  return typeof condition === 'string' && condition ? !!runFormCode(condition, named, id) : condition !== false;
}

const MOMENTS = ['onEdit', 'onInsert', 'onDelete'];

/** What a form's definition wants done after a save: first what holds for every save, then what holds for this kind. */
export function runSaveHooks({ name, id, isEdit, isDelete, formData, options }: Write, reply: any): void {
  const hooks = storedForm(name)?.opts?.onSave || {};
  const named = { reply, formData, name, isEdit, edit_id: id, args: options };
  const savedId = isEdit ? id : reply.id;

  const general = Object.keys(hooks).filter((key) => !MOMENTS.includes(key));
  for (const key of [...general, isEdit ? 'onEdit' : 'onInsert'])
    if (holds(hooks[key]?.condition, named, savedId)) runFormCode(hooks[key]?.exec, named, savedId);
  if (isDelete) runFormCode(hooks.onDelete?.exec, named, savedId);
}
