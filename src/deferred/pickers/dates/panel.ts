import { autoUpdate, computePosition, flip, hide, offset, type Placement, shift } from '@floating-ui/dom';
import { div, newElement } from '../../../library/ui/elements/element';
import { keepFocus } from '../../../library/ui/focus';

/** What a panel shows: a calendar, or a list of times. */
export interface View {
  element: JQuery;
  /** Brings the value into sight, once the element is in the page. */
  reveal?(): void;
}

/** Between input and panel, in px. */
const DISTANCE = 12;
/** What stays free at the window's edges. */
const MARGIN = 4;

/** Floats at its input while somebody chooses, or stands in the page in place of it. */
export class Panel {
  private element?: JQuery;
  private isAlwaysShown = false;
  /** Set while it floats. */
  private letGo?: () => void;

  constructor(
    private readonly input: JQuery,
    private readonly kind: string,
    private readonly draw: () => View,
  ) {
    input.on('click', () => (this.letGo ? this.close() : this.open()));
    input.on('keydown', (event) => {
      if (!['Enter', ' ', 'ArrowDown'].includes(event.key)) return;
      // Around it, Enter may answer a question or send a form.
      event.stopPropagation();
      event.preventDefault();
      if (!event.originalEvent?.repeat) this.open();
    });
  }

  showAlways(): void {
    this.isAlwaysShown = true;
    const view = this.draw();
    this.element = div('picker picker-show', view.element, { role: 'group', 'aria-label': this.name(), tabindex: -1 });
    this.input.hide().after(this.element);
    // Callers fill a container first, and put it into the page then.
    requestAnimationFrame(() => view.reveal?.());
  }

  open(): void {
    if (this.letGo || this.isAlwaysShown) return;
    const view = this.draw();
    const back = newElement('button', '', 'picker-back', { type: 'button', 'aria-label': label('back') });
    const panel = div(`picker picker-show ${this.kind}-fixed`, [back.on('click', () => this.close()), view.element], {
      id: `${this.input[0].id}-panel`,
      role: 'dialog',
      'aria-modal': true,
      'aria-label': this.name(),
      tabindex: -1,
    });
    panel.on('keydown', (event) => {
      if (event.key !== 'Escape') return;
      event.stopPropagation();
      this.close();
    });
    keepFocus(panel);
    // Pages, sheets and popups all move, and cut off what stands out of them.
    this.element = panel.toggleClass('prepended-because-of-slider', this.input.closest('#slider').length > 0);
    panel.appendTo(document.body);

    const undo = [this.mark(panel), this.follow(panel), this.closeWhenLeft(panel)];
    this.letGo = () => {
      for (const step of undo) step();
    };
    view.reveal?.();
    focusInside(panel);
  }

  close(): void {
    const { element, letGo } = this;
    if (!element || !letGo) return;
    const hadFocus = element[0].contains(document.activeElement);
    this.element = this.letGo = undefined;
    letGo();
    element.remove();
    if (hadFocus) this.input[0].focus({ preventScroll: true });
  }

  /** One that is in sight follows its input, and keeps its place in a long list. */
  redraw(): void {
    const { element } = this;
    if (!element) return;
    const hadFocus = element[0].contains(document.activeElement);
    const scrolled = element.find('.picker-times').scrollTop() ?? 0;
    element.children().last().replaceWith(this.draw().element);
    element.find('.picker-times').scrollTop(scrolled);
    if (hadFocus) focusInside(element);
  }

  private name(): string | undefined {
    return this.input.attr('aria-label');
  }

  /** A dialog hides its own buttons meanwhile: whoever only wants to leave the panel must not cancel a form. */
  private mark(panel: JQuery): () => void {
    const dialog = this.input.closest('.vrelModal').addClass('picker-is-shown');
    const popup = this.input.closest('.popup-classic').addClass('picker-o-hidden');
    this.input.attr({ 'aria-expanded': true, 'aria-controls': panel[0].id });
    return () => {
      dialog.add(popup).removeClass('picker-is-shown picker-o-hidden');
      this.input.attr('aria-expanded', 'false').removeAttr('aria-controls');
    };
  }

  /** Keeps the panel at its input and inside the window, until the input scrolls out of sight or goes with its dialog. */
  private follow(panel: JQuery): () => void {
    const [input] = this.input;
    // Chosen once: months differ in height, and their arrows must stay under the finger.
    let side: Placement | undefined;
    panel.css('--input-width', `${input.offsetWidth}px`);
    return autoUpdate(input, panel[0], async () => {
      const { x, y, placement, middlewareData } = await computePosition(input, panel[0], {
        strategy: 'fixed',
        placement: side ?? 'bottom-start',
        middleware: [offset(DISTANCE), !side && flip(), shift({ crossAxis: true, padding: MARGIN }), hide()],
      });
      side = placement;
      panel.css({ left: x, top: y }).attr('data-side', placement);
      if (middlewareData.hide?.referenceHidden && this.element === panel) this.close();
    });
  }

  private closeWhenLeft(panel: JQuery): () => void {
    const own = panel.add(this.input).add(this.input.siblings(`label[for="${this.input[0].id}"]`));
    const leave = (event: Event): void => {
      const target = $(event.target as Element);
      if (target.closest(own).length) return;
      this.close();
      // A click beside a dialog would close that as well, with all that was typed into it.
      if (target.is('.vrelModal-overlay, .plainmodal-overlay')) event.stopPropagation();
    };
    const types = ['click', 'focusin'];
    for (const type of types) document.addEventListener(type, leave, true);
    return () => {
      for (const type of types) document.removeEventListener(type, leave, true);
    };
  }
}

/** On the value, else on the first that can be chosen: views give the tabulator this one stop. */
function focusInside(panel: JQuery): void {
  const [stop = panel[0]] = panel.find('[tabindex="0"]:not([disabled])');
  stop.focus({ preventScroll: true });
}
