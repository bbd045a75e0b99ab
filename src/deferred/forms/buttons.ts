import { btn } from '../../library/ui/elements/button';
import { div } from '../../library/ui/elements/element';
import { icon } from '../../library/ui/elements/icon';
import { icons } from '../../library/ui/icons/icons';
import { isOn } from '../../pure/flag';
import { atDepth, blocksIn } from './blocks';
import type { Values } from './definition';
import type { Form } from './form';
import { type Face, faceNow, nextStep } from './layout/step-buttons';
import { isStillSaving, startSave } from './saving/save';

export function usualFace({ isEdit, args }: Form): Face {
  return isEdit
    ? { colour: args.btnClass || 'button-new-blue', title: `${label('save')} ${icon(icons.edit)}` }
    : { colour: args.btnClass || 'alert-kesto-2', title: `${label('create')} ${icon(icons.next)}` };
}

/** In a form of steps it leads through them first. */
export function createButton(form: Form, classes = ''): JQuery {
  const { colour, title } = faceNow(form);
  return btn(`${classes} createInsert ${colour}`, title, (press) => {
    if (isStillSaving(form)) return;
    const next = nextStep(form);
    if (next.length) {
      next.trigger('click');
      form.popup?.find('.vrelModal-wrap').scrollTop(0);
    } else if (!isOneTooMany(form, press)) form.callback();
  }).data('colour', colour);
}

/**
 * The second half of a double click would save a step that nobody has seen, or a record twice; so would a press while
 * the owner still stores the last one, with the loader on the dialog.
 */
function isOneTooMany(form: Form, { detail = 0 }: JQuery.TriggeredEvent): boolean {
  return detail > 1 || (form.hasSaved && !!form.popup?.is('[data-loader]'));
}

/** Saves what there is, right or wrong. */
export function saveOnlyButton(form: Form): JQuery {
  return btn('button-grey saveOnly', label('save_only'), (press) => {
    if (isOneTooMany(form, press)) return;
    const { disable_validations } = form.args;
    form.args.disable_validations = true;
    form.action_type = 'save';
    try {
      form.callback();
    } finally {
      form.action_type = null;
      form.args.disable_validations = disable_validations;
    }
  });
}

/** An owner's button gets the values of what is in the container, when they are right. */
export function addButton(
  form: Form,
  button: JQuery,
  handler: (button: JQuery, values: Values) => void,
  top: unknown,
): void {
  button.on('click', (press) => {
    if (isOneTooMany(form, press)) return;
    startSave(form, {
      scope: () => blocksIn(form.container, atDepth(1)),
      callback: (values) => handler(button, values),
    });
  });
  if (isOn(top)) form.top_buttons.push(button);
  else form.btns.unshift(button);
}

/** On a phone these stand in for the buttons of the footer, where the thumb finds them. */
export function largeButtons(form: Form): JQuery {
  const large = (classes: string, title: string, original: string): JQuery =>
    btn(`kesto-btn-fat kesto-btn-100 ${classes}`, title, ({ detail }) => {
      form.btns.find((button) => button.hasClass(original))?.trigger($.Event('click', { detail }));
    });
  const { colour, title } = faceNow(form);
  return div('vrel-form-large-buttons', [
    isOn(form.args.allow_save) && large('button-f-grey m-top-20', label('save_only'), 'saveOnly'),
    large(`mobile-button-fix ${colour} m-top-40`, title, 'createInsert').data('colour', colour),
  ]);
}

const RESET = { off: 'button-grey disabled', on: 'button-new-blue' };

export function resetRow(reset: () => void): JQuery {
  const button = btn(
    `button-tab button-bigger ${RESET.off}`,
    `${icon(globalThis.icon.reload)} ${label('reset')}`,
    reset,
  );
  return div('block w-100 fleft vrel-form-reset p-10', button.attr('aria-disabled', 'true'));
}

export function enableReset({ resetRow: row }: Form, isEnabled = true): void {
  row
    ?.children()
    .toggleClass(RESET.off, !isEnabled)
    .toggleClass(RESET.on, isEnabled)
    .attr('aria-disabled', String(!isEnabled));
}
