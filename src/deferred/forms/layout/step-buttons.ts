import { isOn } from '../../../pure/flag';
import type { Form } from '../form';

/** In a form of steps, the buttons that save and cancel first lead through the tabs. */

/** What the button that saves looks like. */
export interface Face {
  colour: string;
  title: string;
}

export function faceNow(form: Form): Face {
  return nextStep(form).length ? { colour: 'button-new-blue', title: label('next') } : form.face;
}

function positionOf(form: Form): { steps: JQuery; place: number } {
  const steps = (isOn(form.args.step_system) && form.group_container?.children('[data-group-id]')) || $();
  return { steps, place: Math.max(steps.index(steps.filter('.button-active')), 0) };
}

export function nextStep(form: Form): JQuery {
  const { steps, place } = positionOf(form);
  return steps.eq(place + 1);
}

/** Lets the buttons of the dialog say where they lead from the step that is open. */
export function showStep(form: Form): void {
  if (!form.popup || !isOn(form.args.step_system)) return;
  const { colour, title } = faceNow(form);
  for (const element of form.popup.find('.vrel-modal-footer .createInsert, .mobile-button-fix'))
    $(element).removeClass($(element).data('colour')).addClass(colour).data('colour', colour).html(title);
  const goesBack = positionOf(form).place > 0;
  form.popup
    .find('.vrel-modal-footer .cancel')
    .toggleClass('goes-back', goesBack)
    .html(goesBack ? label('back') : form.args.cancel_btn_text || label('cancel'));
}
