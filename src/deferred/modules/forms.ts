import { withOwnGlobals } from '../../library/server/fields';
import { modal } from '../../library/ui/modal';
import { isOn } from '../../pure/flag';
import type { Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import type { Values } from '../forms/definition';
import type { Form } from '../forms/form';
import type { Id } from './definition';
import { moduleFormName } from './links';

/** `byTarget` holds the values under the names of the columns that they go to. */
export type FormSaver = (values: Values, form: Form, action: string | Unset, byTarget: Values) => void;

const SWITCHES = ['disable_required', 'disable_validations', 'no_dependencies', 'allow_save'];
const HANDED_ON = [
  'joins_are_text_fields',
  'uploads_are_text_fields',
  'show_hidden_fields',
  'all_are_text_fields',
  'onNull',
  'form_settings',
];

/** Opens a form of a module. Without `onSave` its values become a new record, also those of an edit. */
export function openModuleForm(
  moduleId: Id,
  formId: Id,
  isEdit?: unknown,
  editData?: Values | Unset,
  onCreate?: ((form: Form) => void) | Unset,
  onSave?: FormSaver | Unset,
  given?: Values | Unset,
): void {
  const name = moduleFormName(moduleId, formId);
  const opts = given || {};
  const editId = opts.editId || '';
  const save = (values: Values, form: Form, action?: string | Unset): void => {
    if (onSave) {
      onSave(values, form, action, byTarget(name, values));
      return;
    }
    const isDelete = isOn(values.deleted);
    const done = (): void => {
      loader.stop();
      closeAllWith(form);
    };
    loader.start();
    vrel.content.set(name, isDelete, isDelete ? editId : '', values, done, { use_v4: true });
  };

  vrel.orm.new(name, isOn(isEdit), editId, '', '', onCreate && ((form: Form) => onCreate(form)), '', {
    ...Object.fromEntries(SWITCHES.map((key) => [key, isOn(opts[key])])),
    ...Object.fromEntries(HANDED_ON.map((key) => [key, opts[key]])),
    reloadORM: isOn(opts.reload_orm),
    autoload_localCache: true,
    editData: editData || {},
    step_system: opts.step_system === false ? false : undefined,
    use_v4: true,
    offlineCapability: kesto_get_offline_capability('cache'),
    customCallback: withOwnGlobals(save),
  });
}

/** After a save all dialogs close. Whoever has closed the form meanwhile may be writing in another one. */
export function closeAllWith(form: Form): void {
  if (!form.popup) return;
  form.close();
  modal.closeAll();
}

/** The first value without a column ends it. */
function byTarget(name: string, values: Values): Values {
  const struct = own<any>(localForms, name)?.struct;
  const targets: Values = {};
  for (const [key, value] of Object.entries(values)) {
    const column = own<any>(struct, key);
    if (!column) break;
    if (column.target) targets[column.target] = value;
  }
  return targets;
}
