import { asButton } from '../../../../library/ui/elements/as-button';
import { div } from '../../../../library/ui/elements/element';
import { own } from '../../../../pure/own';
import { eachRegistered } from '../../../../pure/registry';
import { sameId } from '../../../../pure/same-id';
import { withData } from '../../../../pure/selectors';
import type { View } from '../../definition';
import { moduleViewLink } from '../../links';
import { engine, getView } from '../../state';
import { cleanUpContent } from './clean-up';
import { dataSource, querySource, searchField } from './data-source';
import { addSettings, type Drawing, type Kind, onLoaded, WHOLE, write_styles } from './drawing';
import { bringToLife } from './elements';

/** By the `data-element` or `data-creator` of an element. A plug-in's kind replaces ours. */
export function allKinds(): Record<string, Kind> {
  const ofPlugins = eachRegistered(
    '$KESTO_REGISTER_QE_HTMLGENERATOR_ELEMENT',
    (draw, name) => [name, ofPlugin(draw)] as const,
  );
  return {
    dataSources: dataSource,
    systemTables: dataSource,
    querySources: querySource,
    datasource_search: searchField,
    systemtable_search: searchField,
    query_search: searchField,
    components: component,
    'kesto-flow-sidebar-toggle': panelToggle,
    code,
    ...Object.fromEntries(ofPlugins),
  };
}

function ofPlugin(draw: (...given: any[]) => void): Kind {
  return (element, drawing, id) => {
    const { elementArguments, moduleId, viewId, container } = drawing;
    const whenLoaded = (callback: () => void): void => onLoaded(drawing, callback);
    draw($(element), id, own(elementArguments, id) ?? {}, moduleViewLink(moduleId, viewId), container, whenLoaded);
    cleanUpContent(element, drawing);
  };
}

/** Another view of the module, drawn in this place. */
function component(element: HTMLElement, drawing: Drawing): void {
  const viewId = element.dataset.creator;
  const view = viewId && getView(drawing.moduleId, viewId);
  if (!view) return;
  const around = element.parentElement?.closest(`[data-element="components"]${withData('creator', viewId)}`);
  if (around || sameId(viewId, drawing.viewId)) {
    console.warn(`The component ${viewId} stands inside itself.`);
    return;
  }

  // Each row of a data source may show it.
  const use = JSON.stringify([viewId, element.dataset.designer, drawing.activeDevice]);
  if (!drawing.components.has(use)) {
    drawing.components.add(use);
    addStyles(view, element.dataset.designer ?? '', drawing);
    addSettings(drawing.elementArguments, view.elementArguments);
  }
  const markup = view.html?.[drawing.primaryDevice];
  if (markup) bringToLife($(element).html(markup)[0], drawing);
}

/** What styles the component as a whole goes to the element that shows it. */
function addStyles({ styles }: View, designer: string, drawing: Drawing): void {
  if (!styles) return;
  const { activeDevice, primaryDevice, finalStyles } = drawing;
  const bySize = { ...styles };
  if (!Object.keys(bySize[activeDevice] ?? {}).length) bySize[activeDevice] = bySize[primaryDevice];
  for (const [size, rules] of Object.entries<object | undefined>(bySize)) {
    const placed = Object.entries(rules ?? {}).map(([key, value]) => [key.replace(WHOLE, () => designer), value]);
    addSettings(finalStyles, { [size]: Object.fromEntries(placed) });
  }
  write_styles(drawing);
}

const OVERLAY = 'kesto-flow-sidebar-overlay';

function panelToggle(element: HTMLElement, { container }: Drawing): void {
  const toggle = asButton($(element)).addClass('kesto-flow-sidebar-toggle');
  const show = (): void => {
    const isOpen = engine.sidebar_state === 'open';
    const panels = container.find('.kesto-flow-sidebar').toggleClass('open', isOpen);
    toggle.toggleClass('opened', isOpen).attr('aria-expanded', String(isOpen));
    $(`.${OVERLAY}`).remove();
    // Beside the panel: pages and dialogs are layers of their own, and in the body it would cover the panel too.
    if (isOpen) panels.first().before(div(OVERLAY).on('click', () => toggle.trigger('click')));
  };
  toggle.on('click', () => {
    engine.sidebar_state = engine.sidebar_state === 'open' ? 'closed' : 'open';
    show();
  });
  show();
}

/** The business's own markup, with its scripts. */
function code(element: HTMLElement, drawing: Drawing, id: string): void {
  try {
    $(element).html(own(drawing.elementArguments, id)?.text ?? '');
  } catch (error) {
    console.error('err in code element', error);
    $(element).empty();
  }
}
