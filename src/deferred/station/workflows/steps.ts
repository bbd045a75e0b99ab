import { getText } from '../../../library/core/get-text';
import { div } from '../../../library/ui/elements/element';
import { modal } from '../../../library/ui/modal';
import { deepMerge } from '../../../pure/deep-merge';
import { isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { registered } from '../../../pure/registry';
import { guarded } from '../../../pure/run-all';
import { findRow } from '../../rows/cached-rows';
import { squared_button } from './action-button';
import type { StationWorkflow } from './definition';
import { addFormButton } from './form-button';
import { callbackValues, columnIn, get_predefined_data } from './placeholders';
import { isHeldBy, keptRecord, provider, redraw, showNewEntry } from './records';
import type { TriggerRun } from './run-trigger';

type Handler = (run: TriggerRun, workflow: StationWorkflow) => void;

/** These act while their trigger runs. */
const AT_ONCE: Record<string, Handler> = { formButton, save, match_value, callback };

/** These become a button, and act when it is chosen. */
const ON_CLICK: Record<string, Handler> = {
  form: closing(openStationForm),
  workflow: closing((run, { workflow }) => run.fire(workflow)),
  edit: closing(edit),
  click_save: closing(save),
  link: closing(openLink),
  click_callback: callback,
  click_popup: openPopup,
};

export function runStep(run: TriggerRun, workflow: StationWorkflow): void {
  const [atOnce, onClick] = [AT_ONCE, ON_CLICK].map((steps) => own(steps, workflow.type ?? ''));
  if (atOnce) atOnce(run, workflow);
  else if (onClick) run.actions.push(squared_button(workflow, () => onClick(run, workflow)));
  else skip(run, workflow, 'handler');
}

function closing(step: Handler): Handler {
  return (run, workflow) => {
    modal.closeAll();
    step(run, workflow);
  };
}

function skip({ module, form }: TriggerRun, { type }: StationWorkflow, missing: string): void {
  console.warn(`The workflow "${type}" of ${module}:${form} has no ${missing}, and is skipped.`);
}

function formButton(run: TriggerRun, workflow: StationWorkflow): void {
  if (run.args.popup) addFormButton(run, run.args.popup, workflow.formButton_opts || {});
  else skip(run, workflow, 'form');
}

function save(run: TriggerRun, workflow: StationWorkflow): void {
  const { data, edit_id } = run.args;
  if (!data) skip(run, workflow, 'record');
  const records = data && provider();
  if (!records) return;
  const id = records.save(run.module, { ...deepMerge({}, data), ...workflow.setValues }, edit_id);
  if (isUnset(edit_id)) showNewEntry(run.module, id);
  redraw(run.module, run.args);
  if (workflow.callback) callback(run, workflow);
  run.hasMatched = true;
}

function match_value(run: TriggerRun, workflow: StationWorkflow): void {
  run.args.data ||= keptRecord(run.module, run.args.edit_id);
  const expected = Object.entries(workflow.values || {});
  if (expected.length && !run.args.data) {
    skip(run, workflow, 'record');
    return;
  }
  const results = expected.map(isHeldBy(run.args.data ?? {}));
  const { match_type } = workflow;
  const passes = match_type === 'OR' ? results.some(Boolean) : match_type === 'AND' && results.every(Boolean);
  if (!passes) return;
  for (const name of workflow.match || []) {
    const [module, form, trigger = ''] = name.split(':');
    if (name.includes(':')) run.fire(trigger, module, form);
    else run.fire(name);
  }
  run.hasMatched = true;
  if (isOn(workflow.break_on_match)) run.isStopped = true;
}

function callback({ module, form, args }: TriggerRun, { callback: name, callback_data }: StationWorkflow): void {
  const call = registered('$KESTO_REGISTER_STATION_WORKFLOW_CALLBACK', name);
  const { edit_id, data, clicked_ele, popup, container, additional_args } = args;
  const context = { module, form, edit_id, data, clicked_ele, popup, container, additional_args };
  if (call) guarded(() => call(context, ...callbackValues(args, callback_data)));
  else console.warn(`No plug-in has registered the workflow callback "${name}".`);
}

function openStationForm(
  run: TriggerRun,
  { module, form, title, data, hide, autoSave, onSuccess }: StationWorkflow,
): void {
  // Follow-ups work on the record that was clicked, not on the new one.
  const followUp = (): void => {
    for (const next of onSuccess || []) runStep(run, deepMerge(run.args, next));
  };
  const args = { data: get_predefined_data(run.args, data), hide, autoSave, onSuccess: followUp };
  vrel.platforms.station.workflows.new(module, form, title, args);
}

function edit({ module, args: { edit_id, clicked_ele } }: TriggerRun): void {
  vrel.platforms.station.workflows.edit(module, 'default', { edit_id, clicked_ele });
}

function openLink(run: TriggerRun, { link, workflow }: StationWorkflow): void {
  external(link);
  if (workflow) run.fire(workflow);
}

function openPopup(run: TriggerRun, workflow: StationWorkflow): void {
  if (!isOn(workflow.keep_modals)) modal.closeAll();
  const content = div('', workflow.html);
  const blanks = content.find('div[data-source]');
  const { data } = run.args;
  if (blanks.length && !data) {
    skip(run, workflow, 'record');
    return;
  }
  modal.new(getText(workflow.popup_title), content, true, [], null, { cancel_btn_text: label('close') });
  for (const blank of blanks) {
    const { source = '', sourceId = '', col = '' } = blank.dataset;
    const row = findRow(source, own(data, columnIn(sourceId)));
    const value = own(row, col);
    if (row) blank.textContent = isUnset(value) ? '' : getText(value);
    else alert('Missing phoneNumber - Will be fixed soon ;-)');
  }
}
