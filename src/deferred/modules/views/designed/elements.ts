import { UNTOUCHED } from '../../../../library/content/html-block/clean-row';
import { auth } from '../../../../library/identity/auth';
import { isUnset } from '../../../../pure/nothing';
import { own } from '../../../../pure/own';
import { withData } from '../../../../pure/selectors';
import { condition_operators, conditionHolds } from '../../../expressions/conditions';
import { runCode } from '../../../expressions/hook-code';
import { WorkflowExpressionResolver as resolve } from '../../../expressions/resolve';
import { type CachedRow, findRow } from '../../../rows/cached-rows';
import type { ClickArgs, Groups, Id } from '../../definition';
import { groupsOf, someGroupHolds } from '../../groups';
import { moduleViewLink } from '../../links';
import { actOnRow } from '../../rows';
import { isOnPage } from '../../state';
import { startWorkflow } from '../../workflows/start';
import { parameterText } from '../open';
import { cleanUpContent } from './clean-up';
import { DESIGNED, type Drawing } from './drawing';
import { bindGestures, isSwiped, showButton } from './gestures';

/** The data source that an element stands in. */
export interface Place {
  clickArgs: ClickArgs;
  row?: { id: Id; $moduleId: Id; $dataSource: string };
  values?: CachedRow;
}

/** Makes fresh markup from the designer ready for use. */
export function bringToLife(root: HTMLElement, drawing: Drawing, clickArgs: ClickArgs = {}): void {
  cleanUpContent(root, drawing);
  const elements = [...root.querySelectorAll<HTMLElement>(`.${DESIGNED}`)];
  for (const element of elements) if (root.contains(element)) everyRow(element, drawing, clickArgs);
  for (const element of elements.reverse()) if (isPressed(element, drawing)) showButton(element);
}

const TASKS = ['normal_condition', 'button_condition', 'click', 'lowCodeJs'];

/** Most elements are only looked at, and a list needn't visit them in each of its rows. */
export const hasWork = (element: HTMLElement, { elementArguments, kinds }: Drawing): boolean =>
  element.classList.contains(DESIGNED) &&
  !!(
    TASKS.some((name) => own(elementArguments, idOf(element))?.[name]) ||
    own(kinds, element.dataset.element ?? '') ||
    element.dataset.creator ||
    isSwiped(element)
  );

/** Whether an element looks around itself in the page while it is made ready. */
export const needsPage = (element: HTMLElement, { elementArguments, kinds }: Drawing): boolean =>
  !!own(elementArguments, idOf(element))?.lowCodeJs ||
  [element.dataset.element, element.dataset.creator].some((name) => own(kinds, name ?? ''));

export const isPressed = (element: HTMLElement, { elementArguments }: Drawing): boolean =>
  element.dataset.creator !== UNTOUCHED && !!own(elementArguments, idOf(element))?.click?.workflowId;

/** Gives one element what the business has set for it: its condition, its kind, its workflows and its script. */
export function everyRow(
  element: HTMLElement,
  drawing: Drawing,
  given: ClickArgs,
  place = (): Place => placeOf(element, drawing, given),
): void {
  const creator = element.getAttribute('data-creator') ?? '';
  if (creator === UNTOUCHED) return;
  const id = idOf(element);
  const args = own(drawing.elementArguments, id);
  if (args && !isShown(args.normal_condition, drawing)) {
    element.remove();
    return;
  }
  for (const name of [element.getAttribute('data-element') ?? '', creator]) {
    const kind = own(drawing.kinds, name);
    if (kind) vrel.try(() => kind(element, drawing, id), console.error);
  }

  if (args?.button_condition && !fitsRow(args.button_condition, place())) {
    element.remove();
    return;
  }
  bindGestures(element, drawing, args, (link, event) => {
    if (drawing.isPreview) return;
    const { row, clickArgs } = place();
    if (row) actOnRow(drawing.viewId, { ...valuesOf(row), ...row });
    startWorkflow(drawing.instanceId, link, { ...clickArgs, el: $(element), event });
  });
  if (args?.lowCodeJs)
    vrel.try(
      () => runCode(args.lowCodeJs, { el: $(element) }),
      (error) => console.error('err in lowCodeJs:', error),
    );
}

/** Rows have the arguments of the block that they were made from; the hidden block itself has none. */
function idOf(element: HTMLElement): string {
  const original = element.getAttribute('data-original-id');
  if (original !== null || element.getAttribute('data-designer')?.includes('dataSource-block')) return original ?? '';
  return element.getAttribute('data-id') ?? '';
}

function isShown(groups: Groups, { instanceId, container }: Drawing): boolean {
  const last = groups && groupsOf(groups).flat().pop();
  if (!last) return true;
  return someGroupHolds(groups, (key, { operator, comparison }) => {
    if (last[1]?.version === 'v2') return [resolve(key), comparison];
    const given = parameterText(key);
    if (given || conditionHolds(operator, given, comparison)) return [given, comparison];
    const inProfile = (): unknown => own(auth.user_data.profile, key === 'COUNTRY' ? 'country' : key);
    // Right after the start the profile is still on its way, and looks empty.
    if (auth.isRealUser() && !auth.isProfileLoaded) {
      const { userDataLoaded } = auth.callbacks;
      const others = userDataLoaded[instanceId];
      userDataLoaded[instanceId] = () => {
        // Drawn anew, the view loses what somebody has typed into it.
        if (!conditionHolds(operator, inProfile(), comparison)) others?.();
        else if (isOnPage(instanceId)) container.trigger('refresh');
      };
    }
    return [inProfile(), comparison];
  });
}

/** Plug-ins say which kinds of elements hold rows. */
export function placeOf(
  element: HTMLElement,
  drawing: Drawing,
  given: ClickArgs,
  id = element.closest('[data-datasource-row="1"]')?.getAttribute('data-id'),
): Place {
  const clickArgs = { ...given };
  for (const kind of window.$KESTO_REGISTER_QF_HTMLGENERATOR_MODULEID_GETTER ?? []) {
    const source = element.parentElement?.closest<HTMLElement>(withData('element', kind));
    if (!source) continue;
    const dataSourceId = source.dataset.id ?? '';
    const $moduleId = own(drawing.elementArguments, dataSourceId)?.moduleId ?? drawing.moduleId;
    Object.assign(clickArgs, { ORM: kind === 'dataSources' ? `_custom_module_${$moduleId}` : $moduleId, dataSourceId });
    if (isUnset(id)) continue;
    const viewId = source.closest<HTMLElement>('[data-element="components"]')?.dataset.creator ?? drawing.viewId;
    // For the rows of a component, servers may choose the name of the view around it.
    const $dataSource = given.updateLocalCache || `${moduleViewLink($moduleId, viewId)}D${dataSourceId}`;
    return { clickArgs, row: { id, $moduleId, $dataSource } };
  }
  return { clickArgs };
}

const valuesOf = ({ $dataSource, id }: NonNullable<Place['row']>): CachedRow | undefined => findRow($dataSource, id);

function fitsRow(groups: Groups, { row, values = row && valuesOf(row) }: Place): boolean {
  const conditions = groupsOf(groups).flat();
  if (!row || !conditions.length) return true;
  const unknown = conditions.find(([, condition]) => !own(condition_operators, condition?.operator));
  if (unknown) {
    console.warn(`Unknown condition operator "${unknown[1]?.operator}"`);
    return true;
  }
  return someGroupHolds(groups, (key, { comparison }) => [values ? own(values, key) : false, resolve(comparison, row)]);
}
