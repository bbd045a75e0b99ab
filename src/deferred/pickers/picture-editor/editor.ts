import { div } from '../../../library/ui/elements/element';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { containerWithNavigation } from '../../ui/navigation/container-with-navigation';
import { whenRemoved } from '../../ui/when-removed';
import { UPLOAD_MARKS } from '../crop/parts';
import { exported, loadPicture, redrawn, type Tools, wholeCopy } from '../crop/pictures';
import { CropDrawer } from './crop-drawer';
import { type Drawer, pictureButton } from './drawer';
import { FilterDrawer } from './filter-drawer';
import type { Model } from './model';

export interface EditorOptions {
  /** Together they fix the shape of the crop. */
  cropWidth?: number | string | Unset;
  cropHeight?: number | string | Unset;
  /** "circle" for a round crop. */
  cropType?: string | Unset;
  /** The result is another one now. */
  onChange?: () => void;
}

const TABS = [
  { id: 'settings', title: 'settings', icon: 'ion-levels' },
  { id: 'filters', title: 'effects_title', icon: 'ion-wand' },
  { id: 'resize', title: 'crop', icon: 'ion-crop' },
];

/** One picture, and three tabs that work on it. */
export class PictureEditor {
  element = div('image-editor');
  options: EditorOptions;
  model: Model;
  /** The whole picture, as it was loaded or last cropped. */
  canvas?: HTMLCanvasElement;
  tools?: Tools;
  /** Somebody has worked on the picture. */
  isEdited = false;

  #drawers: Record<string, Drawer> = {};
  #active!: Drawer;
  /** The tab that is drawn: `setActiveDrawer` alone draws nothing. */
  #drawn?: Drawer;
  #isLoading: boolean;

  constructor(source: string | Unset, options: EditorOptions | Unset, model: Model) {
    this.options = options || {};
    this.model = model;
    this.#isLoading = !!source;
    this.enableDrawers();
    this.render();

    const settle = (picture?: HTMLImageElement, tools?: Tools): void => {
      this.#isLoading = false;
      this.canvas = picture && wholeCopy(picture);
      this.tools = tools;
      this.element.find('.image-editor-picture').replaceWith(this.renderImageView());
    };
    const giveUp = source && loadPicture(source, settle, () => settle());
    this.element.on('cropper.crop', (_event, canvas: HTMLCanvasElement) => {
      this.canvas = canvas;
      this.model.resetOptions();
      this.render();
      this.changed();
    });
    whenRemoved(this.element, () => {
      if (giveUp) giveUp();
      this.#drawn?.destroy();
    });
  }

  enableDrawers(): void {
    const [settings, filters] = [new FilterDrawer(this, 'settings'), new FilterDrawer(this, 'filters')];
    this.#drawers = { filters, settings, resize: new CropDrawer(this) };
    this.#active = settings;
  }

  setActiveDrawer(name: string): void {
    const drawer = own(this.#drawers, name);
    if (!drawer) throw new Error(`Image editor error: drawer with name ${name} not found`);
    this.#active = drawer;
  }

  render(): void {
    const hadFocus = this.element[0].contains(document.activeElement);
    const navigation = this.renderNavigationView();
    navigation.children('.c-content').append(this.renderImageView(), this.renderOptionsView());
    this.element.empty().append(navigation);
    if (hadFocus) navigation.find('.entry.active')[0].focus({ preventScroll: true });
  }

  renderNavigationView(): JQuery {
    const tabs = TABS.map((tab) => ({
      ...tab,
      type: 'entry' as const,
      active: tab.id === this.#active.getId(),
      keepContainer: true,
      click: () => this.changeTab(tab.id),
    }));
    return containerWithNavigation([{ type: 'title', title: 'design_burger' }, ...tabs], '', 2, true);
  }

  renderImageView(): JQuery {
    this.#drawn?.destroy();
    this.#drawn = this.#active;
    const room = div('image-editor-viewport').toggleClass('kesto-is-waiting', this.#isLoading);
    const column = div('image-editor-picture', room);
    if (!this.canvas) return column;
    column.append(pictureButton('button-white is-reset', 'fa fa-history', 'reset', () => this.reset()));
    this.#active.enable(room);
    this.#active.updateViewport(column);
    return column;
  }

  renderOptionsView(): JQuery {
    return div('image-editor-options', this.#active.getOptions());
  }

  changeTab(name: string): void {
    const open = this.#active;
    if (name === open.getId()) return;
    const change = (): void => {
      this.setActiveDrawer(name);
      this.render();
      if (open instanceof CropDrawer) this.changed(); // its box no longer counts
    };
    if (open instanceof CropDrawer) open.saveState(change);
    else change();
  }

  /** What the open tab makes of the picture, as a PNG data address; the empty text when there is none to be had. */
  getResult(): string {
    return exported(() => this.#active.getResultImage());
  }

  reset(): void {
    this.#active.reset();
  }

  /** Work on a whole photo stops the page for seconds, so a ring is painted first: it turns on by itself. */
  behindRing(work: () => void, room = this.element.find('.image-editor-viewport')): void {
    room.addClass('kesto-is-waiting');
    requestAnimationFrame(() =>
      setTimeout(() => {
        room.removeClass('kesto-is-waiting');
        work();
      }),
    );
  }

  /** A copy of the picture, or of a smaller version of it, with all that the model says. */
  adjusted(picture = this.canvas): HTMLCanvasElement | undefined {
    if (!picture || !this.canvas) return undefined;
    const copy = redrawn(picture, picture.width, picture.height);
    const context = copy.getContext('2d') as CanvasRenderingContext2D;
    const pixels = context.getImageData(0, 0, copy.width, copy.height);
    this.tools?.applyModel(pixels, this.model, picture.width / this.canvas.width);
    context.putImageData(pixels, 0, 0);
    return copy;
  }

  /** For the tabs. What was uploaded is no longer the result. */
  changed(): void {
    if (!this.canvas) return;
    this.isEdited = true;
    this.element.removeAttr(UPLOAD_MARKS);
    this.options.onChange?.();
  }
}
