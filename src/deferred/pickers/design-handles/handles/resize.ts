/// <reference types="jqueryui" />
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { isOn } from '../../../../pure/flag';
import type { Unset } from '../../../../pure/nothing';
import { AFTERGLOW, type Callback, HIGHLIGHT, obeyFingers, partOf } from './parts';

type Resized = Callback<[width: number, height: number, data: JQueryUI.ResizableUIParams]>;

const READOUT = 'kesto-designer-px';
const READOUT_OPTIONS = ['showPixels', 'showPixel', 'showPx', 'pixels'];

let settling = 0;

// The widget measures a border box, and writes the result as the size of its content: each pull would add the padding.
$.widget('ui.resizable', ($.ui as any).resizable, {
  _applyChanges(this: any): object {
    const changes = this._super();
    this.helper.css(changes);
    return changes;
  },
});

/** A `free` element may grow beyond its parent. */
export function addResizing(
  element: JQuery,
  free?: unknown,
  onStart?: Callback<[data: JQueryUI.ResizableUIParams]>,
  onStop?: Resized,
  _unused?: unknown,
  _unused2?: unknown,
  _unused3?: unknown,
  onResize?: Resized,
  given?: Record<string, unknown> | Unset,
): void {
  const options = given || {};
  const { resizable } = vrel.plugins;
  const hasReadout = READOUT_OPTIONS.some((name) => isOn(options[name]));

  if (isOn(options.overlay))
    partOf(element, 'vrel-resizable-prevent')
      .addClass('prevent')
      .html(`${icon(icons.resize)} ${label('drag_to_resize')}`);
  element.addClass('vrel-design-resizable').resizable({
    containment: !isOn(free) && 'parent',
    start(_event, data) {
      clearTimeout(settling);
      resizable.isResizing = true;
      element.addClass(HIGHLIGHT);
      if (onStart) onStart(data);
    },
    resize(_event, data) {
      if (onResize) onResize(data.size.width, data.size.height, data);
      if (hasReadout) partOf(element, READOUT).text(`W: ${element.width()}, H: ${element.height()}`);
    },
    stop(_event, data) {
      settling = window.setTimeout(() => (resizable.isResizing = false), AFTERGLOW);
      setTimeout(() => element.removeClass(HIGHLIGHT), AFTERGLOW);
      element.children(`.${READOUT}`).remove();
      if (onStop) onStop(data.size.width, data.size.height, data);
    },
  });
  obeyFingers(element.children('.ui-resizable-handle'));

  const id = random.string(8);
  element.attr('data-resizable-id', id);
  kesto_create_global_interval(`resizable_${id}`, () => fitHandles($(`[data-resizable-id="${id}"]`)), 1500, true);
}

/** On a small element handles would cover each other, or its name. Answers whether the element is still there. */
function fitHandles(element: JQuery): boolean {
  if (!element.length) return false;
  const [width, height] = [element.outerWidth() ?? 0, element.outerHeight() ?? 0];
  element.children('.ui-resizable-e').toggleClass('displayNone', height < 40);
  element.children('.ui-resizable-s').toggleClass('displayNone', width < 47);
  const name = element.attr('data-designer-hover');
  if (name)
    element
      .children('.kesto-designer-menu-handle, .ui-rotatable-handle, .ui-draggable-kesto-handle')
      .css('margin-top', width - 65 <= name.length * 7 ? -15 : 0);
  return true;
}
