import { withOwnGlobals } from '../../../../library/server/fields';
import { askFirst } from '../../../../library/ui/modal/templates/messages';
import { isOn } from '../../../../pure/flag';
import { withId } from '../../../../pure/selectors';
import { closeWaitModals } from '../../../../pure/wait-modals';
import { inContext } from '../../../expressions/context';
import { WorkflowExpressionResolver as resolve } from '../../../expressions/resolve';
import { add } from '../../../expressions/rounding';
import { type CachedRow, changeRow, findRow, tablesOfModule } from '../../../rows/cached-rows';
import type { Id } from '../../definition';
import { groupsOf } from '../../groups';
import { clickedRow, patchRows, shareChange } from '../../rows';
import { rerenderView } from '../../views/open';
import { activeView } from '../run';
import { callBack, resultOf, type Step, type StepTypes, sendStep } from '../step';

/** Flows that change or look up records, and keep the rows on the screen in step. */
export const recordTypes: StepTypes = {
  insert: (step) => change(step, () => isOn(step.flow.disable_rerender) || rerenderView(step.instanceId)),

  delete(step) {
    const { flow, instanceId } = step;
    const send = withOwnGlobals(() => change(step, () => isOn(flow.no_rerender) || rerenderView(instanceId)));
    if (isOn(flow.no_question)) send();
    else askFirst(send, { onNo: closeWaitModals });
  },

  edit: (step) =>
    change(step, () => {
      const row = clickedRow(step.instanceId);
      if (row) patchEverywhere(step.flow.moduleId || step.moduleId, [row.id], resultOf(step));
      rerenderView(step.instanceId, true);
    }),

  query: (step) => sendStep(step, undefined, step.flow.noLoader),
  queryGenerator: (step) => sendStep(step),
  loopInsert: (step) => sendStep(step),

  updateOtherRecord: (step) =>
    change(step, () => (isOn(step.flow.update_datasource) ? patchOthers(step) : rerenderView(step.instanceId))),

  updateLocalDatasource({ flow, hand }) {
    const clicked = inContext(activeView(), 'DataSources');
    for (const [field, entry] of clicked ? groupsOf(flow.set_data).flat() : []) {
      const row = findRow(clicked.$dataSource, clicked.id) ?? clicked;
      clicked[field] = newValue(row[field], resolve(entry?.comparison));
      changeRow(clicked.$dataSource, clicked.id, { [field]: clicked[field] });
    }
    hand('onSuccess');
  },

  reloadDatasource({ flow, hand }) {
    const ids = String(flow.datasourceIds ?? '')
      .split(',')
      .map((entry) => entry.split(':')[1]?.trim());
    const reload = (): void => {
      for (const id of ids) if (id) $(`.kesto-htmlgen-ele${withId(id)}`).trigger('onrefresh');
    };
    setTimeout(withOwnGlobals(reload), 100);
    hand('onSuccess');
  },

  delete_dom_row({ instanceId, clickArgs, hand }) {
    const row = clickedRow(instanceId);
    if (!row) console.error('Error in flow delete_dom_row:', 'no row was clicked');
    else {
      const sources = $('[data-element="dataSources"], [data-element="querySources"]');
      sources.filter(withId(clickArgs.dataSourceId)).find(withId(row.id)).remove();
      $(`.kesto-qable-row${withId(row.id)}`).remove();
    }
    hand('onSuccess');
  },
};

function change(step: Step, show: () => unknown): void {
  const done = (): void => {
    show();
    callBack(step);
  };
  sendStep(step, done, step.flow.noLoader);
}

function patchOthers(step: Step): void {
  const result = resultOf(step);
  patchEverywhere(step.flow.moduleId, Object.values<string>(result?.$ids || []), result);
}

/** On this device, and on those that show the same realtime view. */
function patchEverywhere(moduleId: Id, ids: Id[], result: CachedRow | undefined): void {
  const entity = tablesOfModule(moduleId);
  if (!result || !ids.length || !entity.length) return;
  patchRows(moduleId, ids, result);
  shareChange({ entity, moduleId, id: ids, data: result });
}

/** A sign before a plain number adds to what is there. A phone number with blanks is none. */
function newValue(old: unknown, value: unknown): unknown {
  if (typeof value !== 'string' || !/^[+-](\d+\.?\d*|\.\d+)$/.test(value)) return value;
  return add(parseFloat(String(old)) || 0, Number(value));
}
