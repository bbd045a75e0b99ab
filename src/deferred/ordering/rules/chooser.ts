import { div } from '../../../library/ui/elements/element';
import { type Modal, modal } from '../../../library/ui/modal';
import { dropSecondPress } from '../../../library/ui/second-tap';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { guarded } from '../../../pure/run-all';
import type { Id } from '../../../types/content';
import { showNotAvailable } from '../sending/failures';
import { isInBasket, isOrderedAlready } from '../sending/note';
import { showOrderedAlready } from '../sending/thanks';
import { passedLine, ruleButton, wideButton } from './buttons';
import { type Choice, type OpenRule, ruleOf } from './choice';

/** The dialog in which a guest passes the rules. It stays open while the order is sent: that may fail. */
export class Chooser {
  private readonly container = div('kesto-block kesto-rules');
  private readonly dialog: Modal;
  private isCancelled = false;
  private hasCompleted = false;
  private isDrawnAnew = false;
  /** A plug-in may also ask how to pay for what has been ordered. */
  private readonly isFromBasket: boolean;

  constructor(
    private readonly choice: Choice,
    private readonly offerId: Id,
    private readonly isRequestOrBooking: unknown,
    private readonly finished: () => void,
    private readonly hasClosed: () => boolean,
  ) {
    this.isFromBasket = isInBasket(offerId, choice.articles);
    const cancelled = (): void => {
      this.isCancelled = true;
    };
    this.dialog = modal.new(label('please_choose'), this.container, true, [], cancelled, { no_cancel_button: true });
    this.dialog.attr('data-rules-of', offerId);
    const closeLink = this.dialog.find('.vrelModal-button-close').off('click');
    closeLink.on('click', (event) => {
      event.preventDefault();
      this.stepBack();
    });
  }

  draw(): void {
    const { choice, container } = this;
    choice.withdrawOld();
    choice.followRules();
    const { buttons, isComplete } = choice.walk((open) => ruleButton(open, (numbers) => this.run(open, numbers)));
    const hadFocus = container[0].contains(document.activeElement);
    container.empty().append(this.passedLines(), buttons);
    // Where the last rule was pressed may now stand a way to pay, which would send the order.
    dropSecondPress();
    if (hadFocus) this.dialog[0].focus({ preventScroll: true });
    this.dialog.toggleClass('vrel-modal-fit', buttons.length < 2);

    if (isComplete || !buttons.length) {
      // Also when the order goes out by itself: should it fail, nobody has to pay again in order to send it again.
      this.setTitle(label('finish'));
      const press = (): void => (choice.withdrawOld() || choice.followRules() ? this.draw() : this.finish());
      container.append(wideButton(label('finish'), () => this.isBusy() || press()));
      if (isComplete) this.finish();
      return;
    }
    this.setTitle(buttons.length === 1 ? buttons[0].data('title') : label('please_choose'));
    if (!this.hasCompleted) this.guide(buttons);
  }

  private passedLines(): JQuery[] {
    const { passed, onLoadPassed } = this.choice;
    return Object.keys(passed).flatMap((name) => {
      const rule = ruleOf(name);
      return rule ? passedLine(rule, onLoadPassed.has(name), () => this.withdraw(name)) : [];
    });
  }

  /** Says "or" between several ways on, and leads along a single one. */
  private guide(buttons: JQuery[]): void {
    const press = (button?: JQuery): void => void button?.find('.kesto-ele-square').trigger('click');
    const shown = buttons.filter((button) => !button.hasClass('displayNone'));
    for (const button of shown.slice(1)) button.before(div('kesto-rules-or', label('or')));
    if (buttons.length === 1) {
      buttons[0].addClass('is-only-way');
      this.container.append(wideButton(buttons[0].data('title'), () => press(buttons[0])));
    }
    if (shown.length === 1) press(buttons.find((button) => button.attr('data-rule') === 'social'));
  }

  private run({ name, key, rule }: OpenRule, numbers: Id[]): void {
    if (this.isBusy() || this.tellClosed() || this.tellOrdered()) return;
    const { choice, offerId, isRequestOrBooking } = this;
    // Nobody pays before a question that is new. The next press counts, whatever plug-ins make of the rules by then.
    this.isDrawnAnew = !this.isDrawnAnew && choice.followRules();
    if (this.isDrawnAnew) {
      this.draw();
      return;
    }
    const { rules, total, passed, selected, articles } = choice;
    let isAnswered = false;
    const done = (data?: unknown, chosen?: Id[] | Unset): void => {
      if (isAnswered || this.isOver()) return;
      // What was paid meanwhile goes on to the servers.
      if (!isOn(rule.buyable) && this.tellClosed()) return;
      isAnswered = true;
      choice.pass(name, data, chosen ? [chosen].flat() : numbers);
      this.draw();
    };
    guarded(() => rule.fn(done, rules, total, key, numbers, passed, selected, articles, offerId, isRequestOrBooking));
  }

  private withdraw(name: string): void {
    if (this.isBusy()) return;
    this.choice.withdraw(name);
    this.draw();
  }

  private stepBack(): void {
    const last = this.container.find('.kesto-rules-passed:not([data-on-load-passed])').last();
    // A rule whose servers are silent keeps nobody here. An order that goes out can't be left.
    const isRuleWaiting = this.isBusy() && !this.hasCompleted;
    if (last.length && !isRuleWaiting) last.trigger('click');
    else modal.close(this.dialog);
  }

  private finish(): void {
    this.hasCompleted = true;
    this.finished();
  }

  private setTitle(title: string): void {
    this.dialog.find('.vrelModal-header-title').html(title);
  }

  /** The dialog may have been open since the evening before, and nobody pays for what can't be ordered. */
  private tellClosed(): boolean {
    if (!this.hasClosed()) return false;
    showNotAvailable();
    return true;
  }

  /** Nobody pays for what has been ordered in another tab meanwhile. Banks like to come back in a new one. */
  private tellOrdered(): boolean {
    const { offerId, choice, isFromBasket } = this;
    if (!isFromBasket || !isOrderedAlready(offerId, choice.articles)) return false;
    showOrderedAlready(offerId, choice.articles);
    return true;
  }

  /** A rule or the order waits for the servers: whoever clicks on must not start a second payment. */
  private isBusy(): boolean {
    return this.dialog.attr('data-loader') === '1';
  }

  /** A rule may clear the page of all dialogs on its way, as a sign-in does. Its answer still counts. */
  private isOver(): boolean {
    return this.isCancelled || (this.hasCompleted && !this.dialog[0].isConnected);
  }
}
