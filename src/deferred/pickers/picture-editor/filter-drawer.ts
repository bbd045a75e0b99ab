/*
 * Writes sliders and presets to the editor's model and shows the effect on a copy of screen size.
 * Both tabs are instances of one class and share that model, so each shows what the other has set.
 * After an input, `#changed` updates the controls, tells the editor and plans one drawing for the
 * next frame. The preview is never the result: `getResultImage` has the editor work on the full
 * picture.
 */
import { btn } from '../../../library/ui/elements/button';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { redrawn } from '../crop/pictures';
import { type Drawer, pictureButton } from './drawer';
import type { PictureEditor } from './editor';
import type { Setting } from './model';

/** Finer screens would cost more time than they show. */
const MAX_DENSITY = 2;

/** The tab of the sliders, or that of the presets. What it shows is a copy of the size that one sees. */
export class FilterDrawer implements Drawer {
  #editor: PictureEditor;
  #name: 'settings' | 'filters';
  #options = $();
  #room?: HTMLElement;
  /** The small copy, with nothing done to it. */
  #copy?: HTMLCanvasElement;
  /**
   * An observer also reports once when it begins to observe, so this makes the first drawing after
   * `enable` as well as those after a change of size.
   */
  #observer = new ResizeObserver(() => this.#draw());
  #frame = 0;

  constructor(editor: PictureEditor, name: 'settings' | 'filters') {
    this.#editor = editor;
    this.#name = name;
  }

  getId(): string {
    return this.#name;
  }

  enable(room: JQuery): void {
    this.#room = room[0];
    this.#observer.observe(this.#room);
  }

  getOptions(): JQuery {
    const { colors, effects, filters } = this.#editor.model;
    if (this.#name === 'filters') {
      const buttons = filters.map(({ name, title }) =>
        btn('button-white button-small', title, () => this.#choose(name), { 'data-filter': name }),
      );
      this.#options = div('image-editor-presets', buttons);
    } else {
      const sliders = (settings: Setting[]): JQuery[] => settings.map((setting) => this.#slider(setting));
      const heading = div('image-editor-heading', label('effects_title'));
      this.#options = div('image-editor-sliders', [sliders(colors), heading, sliders(effects)]);
    }
    // Needs the new `#options`, as it fills in the controls found there.
    this.#showModel();
    return this.#options;
  }

  reset(): void {
    // Clears sliders and preset alike, whichever tab is open.
    this.#editor.model.resetOptions();
    this.#changed();
  }

  getResultImage(): HTMLCanvasElement | undefined {
    return this.#editor.adjusted();
  }

  updateViewport(column: JQuery): void {
    if (this.#name !== 'filters') return;
    // No preset has an empty name, so this switches the active one off and leaves the sliders
    // alone.
    column.append(pictureButton('button-white is-undo', 'fa fa-undo', 'undo_filter_label', () => this.#choose('')));
  }

  destroy(): void {
    this.#observer.disconnect();
    cancelAnimationFrame(this.#frame);
    this.#room = undefined;
    // `#draw` compares widths alone, so a copy kept here could pass for that of another picture as
    // wide.
    this.#copy = undefined;
  }

  #slider({ name, label: key, icon: iconClasses, min, max, step }: Setting): JQuery {
    const input = newElement('input').attr({ type: 'range', name, min, max, step, 'aria-label': label(key) });
    input.on('input change', () => {
      this.#editor.model.saveSetting(name, String(input.val()));
      this.#changed();
    });
    return div('image-editor-slider', [icon(iconClasses), newElement('span', label(key)), input, newElement('b')]);
  }

  #choose(preset: string): void {
    this.#editor.model.setActiveFilter(preset);
    this.#changed();
  }

  #changed(): void {
    this.#showModel();
    this.#editor.changed();
    // A dragged slider can report several times within a frame. Dropping the planned drawing
    // leaves one, with the newest values.
    cancelAnimationFrame(this.#frame);
    this.#frame = requestAnimationFrame(() => this.#draw());
  }

  #showModel(): void {
    const { settings, filters } = this.#editor.model;
    for (const { name, active } of filters)
      this.#options.find(`[data-filter="${name}"]`).toggleClass('active', active).attr('aria-pressed', String(active));
    // The presets tab has no such inputs, and jQuery does nothing on an empty set.
    for (const { name, value, min, max } of settings) {
      // The coloured part of the track lies between 0 and the value, whichever is smaller first.
      // For -50 in a range of -100 to 100 it runs from 25% to 50%. At 0 both ends meet, and
      // `is-set` goes off.
      const [from, to] = [0, Number(value)].sort((a, b) => a - b).map((end) => `${((end - min) / (max - min)) * 100}%`);
      const input = this.#options.find(`[name="${name}"]`).val(value).css({ '--from': from, '--to': to });
      input
        .next()
        .text(value)
        .toggleClass('is-set', from !== to);
    }
  }

  #draw(): void {
    const [room, { canvas }] = [this.#room, this.#editor];
    // A room without width is hidden, and after `destroy` there is none.
    if (!canvas || !room?.offsetWidth) return;
    const fit = Math.min(room.offsetWidth / canvas.width, room.offsetHeight / canvas.height);
    // A picture of 3000 by 1500 in a room of 600 by 400 fits at 0.2; a density of 3 counts as 2,
    // so the copy is 1200 by 600. The limit of 1 keeps small pictures from being enlarged.
    const scale = Math.min(1, fit * Math.min(devicePixelRatio, MAX_DENSITY));
    // Made anew only when its width changes, so moving a slider doesn't scale the large picture
    // again.
    if (this.#copy?.width !== Math.round(canvas.width * scale))
      this.#copy = redrawn(canvas, canvas.width * scale, canvas.height * scale);
    $(room)
      .empty()
      .append($(this.#editor.adjusted(this.#copy) ?? []).addClass('main-image'));
  }
}
