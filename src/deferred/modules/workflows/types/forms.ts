import { dialogWish } from '../../../../library/core/dialog-wish';
import { isRecord } from '../../../../pure/deep-merge';
import { isOn } from '../../../../pure/flag';
import { isUnset } from '../../../../pure/nothing';
import { own } from '../../../../pure/own';
import { context, inContext } from '../../../expressions/context';
import { WorkflowExpressionResolver as resolve } from '../../../expressions/resolve';
import type { Values } from '../../../forms/definition';
import type { Form } from '../../../forms/form';
import { changeRow } from '../../../rows/cached-rows';
import type { Id } from '../../definition';
import { closeAllWith, type FormSaver, openModuleForm } from '../../forms';
import { next_flows } from '../../gateway';
import { getDataFromUniqueFormLink, moduleFormName } from '../../links';
import { clickedRow, patchRows, shareChange } from '../../rows';
import { rerenderView } from '../../views/open';
import { callBack, fetchForStep, resultOf, type Step, type StepTypes } from '../step';

interface Target {
  moduleId: Id;
  formId: Id;
}

/** Flows that open a form of a module, and save it. */
export const formTypes: StepTypes = {
  form(step) {
    const target = targetOf(step);
    if (target.moduleId) playForm(step, target);
    else step.hand('onNotFound');
  },

  editForm(step) {
    const { flow, clickArgs, instanceId } = step;
    const target = targetOf(step);
    if (!target.moduleId) {
      step.hand('onNotFound');
      return;
    }
    const name = moduleFormName(target.moduleId, target.formId);
    fetchForForm(step, () => {
      const values = resultOf(step) ?? {};
      const id = flow.idColumn ? resolve(flow.idColumn, clickArgs) : clickedRow(instanceId)?.id;
      vrel.orm.registerData(name, id, values);
      clickArgs.editId = id;
      playForm(step, target, values);
    });
  },

  queryToForm(step) {
    const { moduleId, formId } = targetOf(step);
    const name = moduleFormName(moduleId, formId);
    const editId = inContext(step.workflowId, step.flow.flow_chain || '', 'id');
    const save: FormSaver = (values, form) => {
      const saved = (reply: Values): void => {
        loader.stop();
        closeAllWith(form);
        rerenderView(step.instanceId);
        next_flows(reply.next_flows, step.moduleId, step.next);
        callBack(step);
        step.hand('onSuccess');
      };
      loader.start();
      vrel.content.set(name, true, editId, values || {}, saved, { f: form, not_close: true });
    };
    fetchForForm(step, (reply) => {
      vrel.orm.registerData(name, editId, resultOf(step) ?? {});
      openModuleForm(moduleId, formId, true, reply?.result, handingCancel(step), save, { editId });
    });
  },
};

/** People may click another record while this one is on its way. */
function fetchForForm(step: Step, open: (reply: any) => void): void {
  const isWanted = dialogWish.make();
  fetchForStep(step, (reply) => isWanted() && open(reply));
}

function targetOf({ flow, clickArgs }: Step): Target {
  if (flow.custom_form_id) return getDataFromUniqueFormLink(resolve(flow.custom_form_id, clickArgs));
  return { moduleId: flow.moduleId, formId: flow.form };
}

function handingCancel({ hand }: Step): (form: Form) => void {
  return (form) => {
    form.onCancel = () => hand('onCancel');
  };
}

/** With the values of a record it is an edit. */
function playForm(step: Step, target: Target, record?: Values): void {
  const { flow, clickArgs } = step;
  const presets = Object.entries(flow.form_data || {}).filter(([, value]) => value !== null);
  const values = { ...record, ...resolve(Object.fromEntries(presets), clickArgs) };
  const options = { ...clickArgs };
  if (flow.form_settings) {
    const groups = Object.entries(flow.form_settings).map(([column, group]) => [column, resolve(group, clickArgs)]);
    options.form_settings = Object.fromEntries(groups);
  }
  if (isOn(flow.allow_save)) options.allow_save = true;
  const save = saverOf(step, target, !!record, options.editId || '');
  openModuleForm(target.moduleId, target.formId, !!record, values, handingCancel(step), save, options);
}

function saverOf(step: Step, { moduleId, formId }: Target, isEdit: boolean, editId: Id): FormSaver {
  const { flow, workflowId, flowId } = step;
  let last = { text: '', values: {} as Values };
  return (given, form, action, byTarget) => {
    // After a lost answer the same press must send the same record, also with a moment among its new values.
    const text = JSON.stringify(given);
    if (text !== last.text)
      last = { text, values: { ...given, ...(isRecord(flow.hasAutoNewValues) && resolve(flow.hasAutoNewValues)) } };
    const { values } = last;
    const show = (id: Id, fields: Values): void => showChange(step, id, fields, isEdit, isOn(values.deleted));

    const saved = (reply: Values): void => {
      const id = isUnset(reply.id) ? editId : reply.id;
      const stored = (table: Id): Values | undefined => own(own<Values>(reply.forLocalCache, table), id);
      const record = { ...(stored(`_custom_module_${moduleId}`) ?? stored(moduleId)), ...(id && { id }) };
      context.PushToGCData(workflowId, flowId, record);
      show(id, record);
      next_flows(reply.next_flows, step.moduleId, step.next);
      callBack(step);
      step.hand(action === 'save' ? 'onSave' : 'onSuccess');
    };
    const queued = (): void => {
      if (!isEdit) return;
      changeKeptReplies(moduleId, editId, { ...values, ...byTarget });
      show(editId, { ...values, ...byTarget });
    };

    loader.start();
    vrel.content.set(moduleFormName(moduleId, formId), isEdit, editId, values, saved, {
      f: form,
      use_v4: true,
      offlineCapability: kesto_get_offline_capability('cache'),
      offlineCallback: queued,
    });
  };
}

function showChange({ flow, clickArgs, instanceId }: Step, id: Id, fields: Values, isEdit: boolean, isDelete: boolean) {
  const { moduleId } = flow;
  const entity = clickArgs.updateLocalCache;
  if (isOn(flow.update_datasource)) patchRows(moduleId, [id], fields);
  if (entity && changeRow(entity, id, fields)) shareChange({ entity, moduleId, id, data: fields });
  if (!isOn(flow.disable_rerender)) rerenderView(instanceId, isEdit, isDelete);
}

/** Without a line, views are drawn from these. */
function changeKeptReplies(moduleId: Id, id: Id, fields: Values): void {
  kesto_update_offline_cache(moduleId, (reply, save) => {
    const rows = Object.values(reply).flatMap((table) => (Array.isArray(table) && own(table[0], id)) || []);
    for (const row of rows) Object.assign(row, fields);
    if (rows.length) save(reply);
  });
}
