import { auth } from '../../../library/identity/auth';
import { withOwnGlobals } from '../../../library/server/fields';
import { dropSecondPress } from '../../../library/ui/second-tap';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { withId } from '../../../pure/selectors';
import { CONTEXT, context } from '../../expressions/context';
import type { Instance, View, ViewOptions } from '../definition';
import { showError } from '../error-page';
import { getModuleData } from '../loading';
import { enable_realtime } from '../realtime';
import { engine, getView, instanceOf, isOnPage, isPreview } from '../state';
import { workflows } from '../workflows/play';
import { noteOpener } from '../workflows/run';
import { keepScroll } from './keep-scroll';

/** By container: a view whose module is slow to come must not draw over one that was asked for later. */
const lastAsked = new WeakMap<object, Instance>();

/** Opens a view in its container. */
export function openView(wanted: Instance, opts: ViewOptions = {}, noLoader?: unknown): void {
  $(document.body).addClass('user-select');
  const { moduleId, viewId, container } = wanted;
  const instance: Instance = { ...wanted, moduleId: String(moduleId), viewId: String(viewId) };
  const place = container?.[0] ?? {};
  lastAsked.set(place, instance);

  const loaded = (): void => void (lastAsked.get(place) === instance && show(instance, opts));
  const load = withOwnGlobals(() => getModuleData(moduleId, viewId, loaded, { errorContainer: container, noLoader }));
  // The servers must know who asks. At a station nobody else would start the login check.
  auth.isLoggedIn(load, load);
}

function show(instance: Instance, opts: ViewOptions): void {
  const { moduleId, viewId, container } = instance;
  Object.assign(engine, { active_module: moduleId, active_view: viewId });
  if (!container?.length) return;
  dropSecondPress(); // one of the view's buttons may come to stand where the first was made
  const hadFocus = container[0].contains(document.activeElement);
  const instanceId = random.string(30);
  engine.containers[instanceId] = container.attr('data-gc-instance', instanceId).off('refresh').empty();
  if (hadFocus) beginAt(container[0]);
  const view = getView(moduleId, viewId);
  if (!view) {
    showError(container, 'NA-VCM');
    return;
  }

  engine.instanceOptions[instanceId] = instance;
  engine.instanceHistory.push(instanceId);
  noteOpener(instanceId, container.parent().closest('[data-gc-instance]').attr('data-gc-instance'));
  setParameters(opts.parameters);
  if (!isPreview() && lacksParameter(view)) {
    showError(container, 'MUP-VCM');
    return;
  }

  const kind = view.view_type === 'table' ? 'table' : 'custom';
  const draw = (): void =>
    vrel.custom_modules.views[kind](instance.sourceData, instanceId, instance.isKestovaContentManager, opts);
  container.on('refresh', (event, change?: { isEdit?: unknown; isDelete?: unknown }) => {
    // An edited row redraws itself.
    if (event.target !== container[0] || (isOn(change?.isEdit) && !isOn(change?.isDelete))) return;
    const focused = document.activeElement;
    const hadFocus = container[0].contains(focused);
    const stay = keepScroll(container);
    container.empty();
    draw();
    stay();
    // A script of the view may have put the keyboard into a field, for the next code to scan.
    const isPlaced = document.activeElement !== document.body;
    if (hadFocus && !isPlaced) goOnAt(container[0], focused?.closest<HTMLElement>('[data-id]')?.dataset.id);
  });

  const onLoad = view.onLoad?.workflowId;
  if (onLoad && !isPreview()) workflows.play_workflow(instanceId, 'onLoad', moduleId, onLoad);
  if (isOn(view.realtime)) enable_realtime(view.realtime_track_users, view.realtime_track_mouses);
  if (isOn(engine.reset_parameters) || isOn(opts.reset_parameters)) {
    resetParameters();
    setParameters(opts.parameters);
  }
  // A first flow may have put another view or the error page in its place.
  if (lastAsked.get(container[0]) === instance && container.is(':empty')) draw();
}

/** The keyboard goes on in the view that has taken the place of what was pressed. */
function beginAt(container: HTMLElement): void {
  if (!container.hasAttribute('tabindex')) container.tabIndex = -1;
  container.focus({ preventScroll: true });
}

/** In a view that is drawn anew, on what was pressed. */
function goOnAt(container: HTMLElement, id?: string): void {
  const [same] = id ? $(container).find(withId(id)) : [];
  if (same?.matches('[tabindex]')) same.focus({ preventScroll: true });
  else beginAt(container);
}

function lacksParameter({ required_url_parameters }: View): boolean {
  return Object.values<string>(parseJson(required_url_parameters)).some((name) =>
    ['', 'true'].includes(parameterText(name)),
  );
}

/** A parameter as conditions read it. `getUrlParameter` takes a 0 that a flow has set for none. */
export function parameterText(name: string): string {
  return clean(own(globalThis.$PARAMETERS, name) === 0 ? 0 : getUrlParameter(name));
}

function resetParameters(): void {
  engine.reset_parameters = false;
  globalThis.$PARAMETERS ??= {};
  for (const name of Object.keys(globalThis.$PARAMETERS))
    if (!own(globalThis.$PARAMETERS_KEEP, name)) delete globalThis.$PARAMETERS[name];
  kesto_reset_global_variable(CONTEXT);
  context.SetGCData();
}

/** From now on they count as if they stood in the page's address. */
export function setParameters(values: Record<string, unknown> | Unset): void {
  globalThis.$PARAMETERS = { ...globalThis.$PARAMETERS, ...values };
}

/** For the kinds of views, when their first drawing stands. */
export function reportDrawn(instanceId: string): void {
  const instance = instanceOf(instanceId);
  const callback = instance?.callback;
  delete instance?.callback;
  if (callback) callback(instanceId);
}

/** Has a view draw itself again. For one that has gone, as a closed dialog's, the newest one on the page does. */
export function rerenderView(instanceId: string | Unset, isEdit?: unknown, isDelete?: unknown): void {
  let container = own(engine.containers, instanceId || '');
  if (!instanceId || !(isOnPage(instanceId) || outlivesItsElement(container))) {
    console.warn(`Cannot find instance ${instanceId}`);
    engine.instanceHistory = engine.instanceHistory.filter(isOnPage);
    container = own(engine.containers, engine.instanceHistory[engine.instanceHistory.length - 1]);
  }
  container?.trigger('refresh', { isEdit, isDelete });
}

/** Articles and a station's blocks are drawn anew by their owners, and lose the instance's mark. */
function outlivesItsElement(container?: JQuery): boolean {
  if (!container?.hasClass('kesto-element-articles')) return !!container?.hasClass('zurich-block');
  return $(`.kesto-element-articles${withId(container.attr('data-id'))}`).length > 0;
}
