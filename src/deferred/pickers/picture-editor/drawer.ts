import { btn } from '../../../library/ui/elements/button';
import { icon } from '../../../library/ui/elements/icon';

/** A tab of the editor. */
export interface Drawer {
  getId(): string;
  /** Shows the editor's picture in the room. */
  enable(room: JQuery): void;
  getOptions(): JQuery;
  reset(): void;
  /** In full size; nothing while there is no picture. */
  getResultImage(): HTMLCanvasElement | undefined;
  /** Adds its buttons to the picture. */
  updateViewport(column: JQuery): void;
  /** The tab is left, or drawn anew. */
  destroy(): void;
}

/** A button that stands on the picture. */
export function pictureButton(classes: string, iconClasses: string, key: string, onClick: () => void): JQuery {
  return btn(`button-small ${classes}`, `${icon(iconClasses)} ${label(key)}`, onClick);
}
