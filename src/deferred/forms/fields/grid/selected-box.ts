import { btn } from '../../../../library/ui/elements/button';
import { div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { dropSecondPress } from '../../../../library/ui/second-tap';
import { isOn } from '../../../../pure/flag';
import { sortByDrag } from '../../../pickers/sorting';
import { closePanel, openPanel } from '../../../ui/popover/panel';
import { whenRemoved } from '../../../ui/when-removed';
import { editButton, isEditable, openMenu } from './menu';
import { type Grid, TILE } from './tiles';

/** The chosen tiles stand in a box, in an order of their own. The others wait in a panel that its button opens. */
export class SelectedBox {
  element = div('grid-tiles grid-selectable');

  #grid: Grid;
  #button = btn('button-white button-small', [icon('ion-search'), label('choose_options')], () => this.#openPanel());
  #watch = 0;

  constructor(grid: Grid) {
    this.#grid = grid;
    this.element.append(div('grid_btns', this.#button.attr('data-id', 'search')));
    const isVertical = isOn(grid.option('grid_new_style'));
    sortByDrag(this.element, { items: TILE, isVertical, onDrop: () => this.#changed() });
    whenRemoved(this.element, () => {
      this.#closePanel();
      grid.element.remove();
    });
  }

  /** Somebody taps a tile, in the box or in the panel. */
  tap(tile: JQuery): void {
    const move = (): void => {
      closePanel(tile);
      this.#move(tile);
      dropSecondPress(); // its neighbour has taken its place
      this.#changed();
    };
    if (isEditable(this.#grid, tile)) {
      const [colour, word] = this.#holds(tile) ? ['button-red', 'unselect'] : ['button-green', 'choose'];
      openMenu(tile, [btn(colour, label(word), move), editButton(this.#grid, tile, () => this.#closePanel())]);
    } else move();
  }

  add(tile: JQuery): void {
    const marks = { 'aria-pressed': 'true', title: label('is_sortable') };
    tile.removeClass('displayNone').attr(marks).appendTo(this.element);
  }

  #holds = (tile: JQuery): boolean => tile.parent().is(this.element);

  #changed = (): void => this.#grid.form.helpers.changed(this.element);

  #move(tile: JQuery): void {
    // The keyboard goes on where the tile was.
    if (tile.is(':focus'))
      (tile.nextAll(`${TILE}:not(.displayNone)`)[0] ?? this.#button[0]).focus({ preventScroll: true });
    if (this.#holds(tile)) tile.attr({ 'aria-pressed': 'false', title: null }).appendTo(this.#grid.element);
    else this.add(tile);
  }

  #openPanel(): void {
    const { element: others, root } = this.#grid;
    this.#closePanel();
    if (!others.children(TILE).length) {
      const content = label('form-grid-empty');
      openPanel(this.#button, { side: 'bottom', content, minWidth: 300, auto_destroy: true });
      return;
    }
    openPanel(this.#button, {
      content: others,
      minWidth: 400,
      theme: 'kesto-form-grid-container',
      overlay: true,
      closeFn: () => this.#closePanel(),
    });
    // Nobody tells a field that its tab is left, or that all panels are closed.
    this.#watch = window.setInterval(() => {
      if (!others[0].isConnected || root.closest('.displayNone:not(.force-display)').length) this.#closePanel();
    }, 500);
  }

  #closePanel(): void {
    const { element: others } = this.#grid;
    clearInterval(this.#watch);
    closePanel(others.children(`${TILE}.popover-bound`));
    closePanel(this.#button);
    others.detach();
  }
}
