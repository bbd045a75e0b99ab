import { getText } from '../../../library/core/get-text';
import { deepMerge } from '../../../pure/deep-merge';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { hasOwn, own } from '../../../pure/own';
import type { Id } from '../../../types/content';
import type { Values, Words } from '../../forms/definition';
import { Form } from '../../forms/form';
import { changedValues } from '../../forms/saving/changed-values';
import { formName, formsOf } from '../frame/helpers';
import type { StationForm } from './definition';
import { keptRecord, provider, redraw, showNewEntry } from './records';
import { hasWorkflow } from './run-trigger';

interface CreateOptions {
  data?: Values | Unset;
  hide?: string[] | Unset;
  /** Saves at once, unless something is missing. */
  autoSave?: unknown;
  onSuccess?: ((id: Id, values: Values) => void) | Unset;
  onCancel?: (() => void) | Unset;
}

interface EditOptions {
  edit_id?: Id;
  clicked_ele?: JQuery;
  onSuccess?: ((id: Id | undefined, values: Values) => void) | Unset;
  onDelete?: ((id: Id | undefined) => void) | Unset;
  additional_args?: unknown;
}

/** After a save nobody is asked anything more. */
const AFTER_SAVE = ['match_value', 'save', 'callback'];

/** Opens the form for a new record. */
export function create(module: string, name: string, title?: Words | Unset, given?: CreateOptions | Unset): void {
  if (!hasForms(module)) return;
  const { station } = vrel.platforms;
  const { data, hide, autoSave, onSuccess, onCancel } = given || {};
  const definition = forCreating(module, name);

  const handToModule = (values: Values): void => {
    form.close();
    if (definition.system_module_onCreate) definition.system_module_onCreate(values);
    else alert(`system_module ${module} missing system_module_onCreate in form: ${name}`);
  };
  const keep = (values: Values): void => {
    const records = provider();
    if (!records) return;
    const id = records.save(module, values);
    form.close();
    if (onSuccess) onSuccess(id, values);
    showNewEntry(module, id);
    hasWorkflow(module, name, AFTER_SAVE, 'new', { ...context(), edit_id: id, data: values });
  };
  const heading = getText(title || formsOf(module).default.title);
  const onSaved = own(station.system_modules, module) ? handToModule : keep;
  const form: Form = new Form(heading, definition.cols, data, definition.groups, onSaved);
  const context = () => ({ container: station.containers[module], popup: form });

  const { btn_title, btn_class, btn_icon } = definition;
  if (onCancel) form.onCancel = onCancel;
  if (hide) form.hide(hide);
  if (btn_title) form.recreate_create_btn(btn_class || form.face.colour, btn_icon, getText(btn_title));
  hasWorkflow(module, name, 'formButton', 'new', context());
  form.show();
  if (isOn(autoSave)) form.callback();
}

/** Opens the form of a stored record. */
export function edit(module: string, asked: string, given?: EditOptions | Unset): void {
  if (!hasForms(module)) return;
  const { edit_id, clicked_ele, onSuccess, onDelete, additional_args } = given || {};
  const name = formName(module, asked);
  const { cols, groups }: StationForm = formsOf(module)[name];
  const opened = keptRecord(module, edit_id);
  const stored = Object.fromEntries(Object.keys(cols ?? {}).map((key) => [key, own(opened, key)]));

  /** Another tab may have changed the record meanwhile: what nobody has touched here stays as it is stored. */
  const withStored = (collected: Values): Values => {
    const changes = changedValues(form, collected, stored);
    const newest = keptRecord(module, edit_id) ?? stored;
    const untouched = Object.keys(collected).filter((key) => !hasOwn(changes, key) && hasOwn(newest, key));
    return { ...collected, ...Object.fromEntries(untouched.map((key) => [key, newest[key]])) };
  };
  const keep = (collected: Values): void => {
    const records = provider();
    if (!records) return;
    const values = withStored(collected);
    const wasGone = !keptRecord(module, edit_id); // another tab has deleted it meanwhile
    const id = records.save(module, values, edit_id);
    // The record keeps its id, which not every plug-in returns.
    if (wasGone) showNewEntry(module, edit_id ?? id);
    else redraw(module, { edit_id, clicked_ele });
    form.close();
    if (onSuccess) onSuccess(edit_id, values);
    hasWorkflow(module, name, AFTER_SAVE, 'edit', { ...context(), data: values });
  };
  const form: Form = new Form(label('edit'), cols, keptRecord(module, edit_id), groups, keep, true);
  const container = vrel.platforms.station.containers[module];
  const context = () => ({ container, popup: form, withStored, clicked_ele, edit_id, additional_args });

  form.onDelete = () => {
    const records = provider();
    if (!records) return;
    records.delete(module, edit_id);
    redraw(module, { edit_id, clicked_ele });
    // Left open, its Save would bring the record back.
    form.close();
    if (onDelete) onDelete(edit_id);
  };
  hasWorkflow(module, name, 'formButton', 'edit', context());
  form.show();
}

function hasForms(module: string): boolean {
  const has = !!formsOf(module)?.default;
  if (!has) console.warn(`The station module "${module}" has no form.`);
  return has;
}

/** A copy of the named form: alone, or laid over the default one. */
function forCreating(module: string, name: string): StationForm {
  const forms = formsOf(module);
  const named: StationForm = forms[formName(module, name)];
  const definition: StationForm = deepMerge({}, isOn(named.inherit) ? forms.default : {}, named);
  return named.groups ? { ...definition, groups: named.groups } : definition;
}
