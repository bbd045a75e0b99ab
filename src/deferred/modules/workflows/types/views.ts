import { active, shownPage } from '../../../../library/core/active';
import { withOwnGlobals } from '../../../../library/server/fields';
import { div } from '../../../../library/ui/elements/element';
import { swiper } from '../../../../library/ui/pages';
import { isCovered, leaveCover } from '../../../../library/ui/pages/covers';
import { addForView } from '../../../../library/ui/pages/history';
import { isOn } from '../../../../pure/flag';
import { isUnset } from '../../../../pure/nothing';
import { own } from '../../../../pure/own';
import { safeUrl } from '../../../../pure/safe-url';
import { sameId } from '../../../../pure/same-id';
import { WorkflowExpressionResolver as resolve } from '../../../expressions/resolve';
import type { Groups, Id, ViewOptions } from '../../definition';
import { showError } from '../../error-page';
import { mappingOf, someGroupHolds } from '../../groups';
import { getDataFromUniqueViewLink } from '../../links';
import { keepModule } from '../../loading';
import { engine, getViewTitle, instanceOf, isOnPage } from '../../state';
import { openView, parameterText, rerenderView, setParameters } from '../../views/open';
import { workflows } from '../play';
import { asOpened } from '../run';
import { fetchForStep, resultOf, type Step, type StepTypes } from '../step';

const SETTLED = 200;

/** Flows that lead somewhere else. */
export const viewTypes: StepTypes = {
  loadView(step) {
    const { instanceId, flow } = step;
    const here = own(engine.containers, instanceId);
    const designId = `${here?.attr('data-id')}-${flow.viewId}`;
    withTarget(step, (target) => {
      const isPage = isOn(flow.mobile_swiper) && !!mySwiper;
      const container = isPage ? newPage() : here;
      openTarget(step, target, container, {}, instanceOf(instanceId)?.isKestovaContentManager, (opened) => {
        if (!isPage) addToHistory(instanceId, opened);
        else
          container
            ?.find('[data-designer="kesto-htmlgen-container"]')
            .parent()
            .attr({ 'data-id': designId, 'data-designer-group': designId });
      });
    });
  },

  reloadView({ instanceId, flow, hand }) {
    const reload = (): void => {
      const showing = (id: string): boolean => sameId(instanceOf(id)?.viewId, flow.viewId) && isOnPage(id);
      for (const id of isUnset(flow.viewId) ? [instanceId] : Object.keys(engine.instanceOptions).filter(showing))
        rerenderView(id);
      hand('onSuccess');
    };
    setTimeout(withOwnGlobals(reload), SETTLED);
  },

  errorPage({ instanceId, flow, hand }) {
    const message = vrel.helpers.getText(flow.errorMessage);
    showError(own(engine.containers, instanceId), message ? '' : '404', message);
    setTimeout(() => hand('onSuccess'), SETTLED);
  },

  is_current_view: ({ flow, hand }) => hand(sameId(flow.viewId, engine.active_view) ? 'onSuccess' : 'onFail'),

  openLink({ flow, hand }) {
    const given = resolve(flow.link);
    const link = safeUrl(given);
    if (!link) {
      console.warn('This address is not opened:', given);
      return;
    }
    if (isOn(flow.other_tab)) external(link);
    else location.assign(link);
    hand('onSuccess');
  },

  openPage({ flow: { page }, hand }) {
    const category = !isUnset(page) && kesto_get_localCache('cats', page);
    if (!category || !mySwiper) return; // a station has no pages
    vrel.platforms.mobile.modules.content.show_content(category.id_menu_cart, page);
    hand('onSuccess');
  },

  call({ flow, hand }) {
    external(`tel:${resolve(flow.phone) ?? ''}`); // the shell's own window would take it for a page
    hand('onSuccess');
  },

  deleteSwiperSlide({ hand }) {
    if (mySwiper?.activeIndex) swiper.go_back(true, () => hand('onSuccess'));
    else hand('onSuccess');
  },

  changeLanguage({ instanceId }) {
    const changed = (): void => {
      language.renewWords(); // or the page around the view would keep a part of its old ones
      rerenderView(instanceId);
    };
    language.modal(true, withOwnGlobals(changed));
  },

  uriMapping(step) {
    mapParameters(step, step.flow.uriMapping);
    step.hand('onSuccess');
  },

  uriCompare({ flow, hand }) {
    const holds = someGroupHolds(flow.uriCompare, (name, { comparison }) => [parameterText(name), comparison]);
    hand(holds ? 'onSuccess' : 'onFail');
  },
};

function mapParameters({ clickArgs }: Step, mapping: Groups): void {
  setParameters(resolve(mappingOf(mapping), clickArgs));
}

interface Target {
  moduleId: Id;
  viewId: Id;
}

/** Sets the parameters for the view that a flow opens, and fetches its module when that is of another project. */
export function withTarget(step: Step, open: (target: Target) => void): void {
  const { flow, clickArgs } = step;
  mapParameters(step, flow.urlMapping);
  const { moduleId, viewId } = flow.custom_view_id
    ? getDataFromUniqueViewLink(resolve(flow.custom_view_id, clickArgs))
    : flow;
  const target = { moduleId: moduleId || step.moduleId, viewId };
  if (own(engine.loaded_modules, target.moduleId)) {
    open(target);
    return;
  }
  fetchForStep(step, () => {
    const delivered = resultOf(step)?.moduleData;
    if (delivered) keepModule(target.moduleId, delivered.result ?? delivered);
    // It would travel with every request of the view.
    vrel.custom_modules.helpers.RemoveFromGCData(step.workflowId, step.flowId);
    open(target);
  });
}

/** Opens the view, and hands "onSuccess" when it stands. */
export function openTarget(
  { moduleId, workflowId, flowId, hand }: Step,
  target: Target,
  container: JQuery | undefined,
  opts: ViewOptions,
  isManaged = false,
  drawn?: (instanceId: string) => void,
): void {
  const callback = (opened: string): void => {
    drawn?.(opened);
    workflows.viewsReferrer[workflowId] = opened;
    hand('onSuccess');
  };
  const sourceData = { moduleId, workflowId, flowId };
  openView({ ...target, sourceData, container, isKestovaContentManager: isManaged, callback }, opts);
}

/** A page beside the shown one, under the same heading. */
function newPage(): JQuery {
  const { offer_parent, offer, category } = active;
  const heading = $(shownPage() ?? [])
    .find('[data-designer-group="headings"]')
    .first()
    .clone(true);
  const block = div('kesto-block');
  swiper.delete_all_from_here();
  swiper.new({
    'data-offer-parent': offer_parent,
    'data-offer': offer,
    'data-category': category,
    'data-hotel': active.hotel(),
    'data-id': [offer_parent, offer, category].join('-'),
  });
  container.append(heading.removeClass('displayNone'), block);
  return block;
}

/** Both views get an entry in the browser's history: its buttons then show the one before, and the one after. */
function addToHistory(from: string, opened: string): void {
  const { moduleId, viewId, container } = engine.instanceOptions[opened];
  if (!instanceOf(from) || !container) return;
  history.replaceState({ ...history.state, instanceId: from }, `State ${from}`);
  const fragment = `#${getViewTitle(moduleId, viewId).replace(/ /g, '-')}`;
  addForView(container[0], { instanceId: opened }, `State ${opened}`, fragment);
  $(window).off('popstate.views').on('popstate.views', showViewOfEntry);
}

function showViewOfEntry(): void {
  const instanceId = history.state?.instanceId;
  const wanted = instanceOf(instanceId);
  if (!wanted?.container?.[0].isConnected) return;
  const { moduleId, viewId, sourceData, container, isKestovaContentManager } = wanted;
  const shown = instanceOf(container.attr('data-gc-instance'));
  // Back from a page that was opened beside it, the view is still there.
  if (shown?.viewId === viewId && shown.sourceData === sourceData) return;
  // People go back to be rid of what lies over the view. Among guests' pages that is seen to already.
  if (isCovered(container[0])) {
    leaveCover();
    history.forward();
    return;
  }
  asOpened(instanceId, () => openView({ moduleId, viewId, sourceData, container, isKestovaContentManager }));
}
