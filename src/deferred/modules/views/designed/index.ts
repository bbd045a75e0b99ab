import { active } from '../../../../library/core/active';
import { setOff } from '../../../../library/ui/elements/as-button';
import { div } from '../../../../library/ui/elements/element';
import { screens } from '../../../../library/ui/screens';
import { deepMerge } from '../../../../pure/deep-merge';
import { isOn } from '../../../../pure/flag';
import type { Unset } from '../../../../pure/nothing';
import { runAll } from '../../../../pure/run-all';
import { whenRemoved } from '../../../ui/when-removed';
import type { ViewOptions } from '../../definition';
import { engine, getView, getViewTitle, isPreview } from '../../state';
import { reportDrawn } from '../open';
import { addSettings, type Drawing, WHOLE, write_styles } from './drawing';
import { bringToLife } from './elements';
import { hearKeys } from './gestures';
import { allKinds } from './kinds';
import { withTemplate } from './template';

/** Draws a view that the business has made in the designer, and again when the window gets another design size. */
export function designedView(
  _sourceData: unknown,
  instanceId: string,
  isKestovaContentManager?: unknown,
  args?: ViewOptions | Unset,
): void {
  const { moduleId, viewId } = engine.instanceOptions[instanceId];
  const container = engine.containers[instanceId].css('padding', 0);
  const view = getView(moduleId, viewId) ?? {};
  const template = (view.template && getView(moduleId, view.template)) || {};
  const primaryDevice = String((args && args.primaryDevice) || (view.view_primary === 'mobile' ? 479 : 1024));
  const markup = withTemplate(view.html?.[primaryDevice], template.html?.[primaryDevice]);
  const drawing: Drawing = {
    instanceId,
    moduleId,
    viewId,
    container,
    isKestovaContentManager: isOn(isKestovaContentManager),
    isPreview: isPreview(args),
    primaryDevice,
    activeDevice: '',
    finalStyles: deepMerge({}, view.styles),
    elementArguments: deepMerge({}, view.elementArguments),
    kinds: allKinds(),
    components: new Set(),
    preventClick: false,
    ends: [],
  };
  addSettings(drawing.finalStyles, template.styles);
  addSettings(drawing.elementArguments, template.elementArguments);
  if (drawing.isPreview) markForDesigner(drawing);
  write_styles(drawing);
  keepDrawn(drawing, markup);
  holdButtonsWhileLoading(container);
  reportDrawn(instanceId);
}

function markForDesigner({ container, moduleId, viewId }: Drawing): void {
  if (container.attr('data-designer-group') !== 'custom_modules_cv') return;
  container.attr('data-designer-label', getViewTitle(moduleId, viewId));
  setTimeout(() => container.attr('data-wait-for-mounted', 0), 100);
}

function keepDrawn(drawing: Drawing, markup: string): void {
  const { container, instanceId, ends } = drawing;
  let root: HTMLElement;
  let wasOnPage = false;
  const draw = (): void => {
    runAll(ends.splice(0));
    drawing.activeDevice = sizeOf(drawing);
    const marks = { 'data-designer': WHOLE, 'data-designer-label': label('design_container') };
    [root] = div('fleft inline-block htmlgen-scan', markup, { ...marks, 'data-gc-instance': instanceId });
    container.attr('data-device', drawing.activeDevice).empty().append(root);
    whenRemoved($(root), () => {
      wasOnPage = true;
    });
    hearKeys(root);
    bringToLife(root, drawing);
  };
  const resized = (): void => {
    if (root.isConnected && sizeOf(drawing) !== drawing.activeDevice) draw();
  };
  const watch = setInterval(() => {
    wasOnPage ||= root.isConnected;
    // It may wait outside the page for a tab that nobody has opened yet.
    if (root.isConnected || !wasOnPage) return;
    clearInterval(watch);
    $(window).off(`resize.${instanceId}`, resized);
    runAll(ends.splice(0));
  }, 1000);
  $(window).on(`resize.${instanceId}`, resized);
  draw();
}

function sizeOf({ container, isKestovaContentManager }: Drawing): string {
  const simulated = container.closest('[data-qf-device-simulator]').attr('data-qf-device-simulator');
  const managed = isKestovaContentManager && (active as { design?: { device?: string } }).design?.device;
  return String(simulated || managed || screens.getCurrentDesignSize());
}

/** A dialog can't be answered while a plug-in's element in it still fetches its data. */
function holdButtonsWhileLoading(container: JQuery): void {
  const buttons = container.closest('.vrelModal').find('.vrel-modal-footer .kesto-btn').not('.disabled');
  if (!buttons.length) return;
  const check = setInterval(() => {
    const sources = container.find('[data-element="dataSources"], [data-element="queries"]');
    const isLoading = container[0].isConnected && sources.is('.kesto-htmlgen-loading');
    setOff(buttons, isLoading);
    if (!isLoading) clearInterval(check);
  }, 100);
}
