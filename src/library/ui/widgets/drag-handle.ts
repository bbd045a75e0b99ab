export const draggable = {
  /** Takes the drag handle away again. The handle listens in the event namespace `draggable`. */
  destroy(element: JQuery): void {
    element.find('.ui-draggable-kesto-handle').remove();
    element.children('.kesto-designer-pos').remove();
    element.removeClass('vrel-design-draggable').off('.draggable');
  },
};
