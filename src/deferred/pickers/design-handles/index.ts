import { onDemand } from '../../on-demand';

type Script = OnDemandScripts['design-handles'];

/** Handles by which designers lay an element out. They appear once their script has come. */

export const draggable = {
  /** Stays true a moment after a drag, for the click that ends it. */
  isDragging: false,
  ele: (...given: Parameters<Script['addMoving']>): JQuery => add('addMoving', given),
  destroy(element: JQuery): void {
    endWidget(element.removeData('addMoving').removeClass('vrel-design-draggable'), 'ui-draggable');
    element.find('.ui-draggable-kesto-handle').add(element.children('.kesto-designer-pos')).remove();
  },
};

export const resizable = {
  isResizing: false,
  ele: (...given: Parameters<Script['addResizing']>): JQuery => add('addResizing', given),
  destroy(element: JQuery): void {
    endWidget(element.removeData('addResizing').removeClass('vrel-design-resizable'), 'ui-resizable');
    element.removeAttr('data-resizable-id').children('.kesto-designer-px, .vrel-resizable-prevent').remove();
  },
};

export const rotatable = {
  ele: (...given: Parameters<Script['addRotating']>): JQuery => add('addRotating', given),
  destroy(element: JQuery): void {
    element.removeData('addRotating').removeClass('vrel-design-rotatable').children('.ui-rotatable-handle').remove();
  },
};

export const radiusable = {
  ele: (...given: Parameters<Script['addRounding']>): JQuery => add('addRounding', given),
  destroy(element: JQuery): void {
    element.removeData('addRounding').removeClass('vrel-design-radiusable').children('.ui-radiusable-handle').remove();
  },
};

/** The wish waits in the element's data: one that is taken back, or replaced, before the script has come is dropped. */
function add(name: keyof Script, [elements, ...wish]: [JQuery, ...unknown[]]): JQuery {
  elements.data(name, wish);
  onDemand('design-handles', (script) => {
    const addHandles: (element: JQuery, ...wish: any[]) => void = script[name];
    for (const element of elements) if ($(element).data(name) === wish) addHandles($(element), ...wish);
  });
  return elements;
}

function endWidget(elements: JQuery, name: string): void {
  for (const element of elements) vrel.try(() => $(element).data(name)?.destroy());
}
