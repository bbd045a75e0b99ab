import { asButton } from '../../../library/ui/elements/as-button';
import { type Content, div, newElement } from '../../../library/ui/elements/element';
import { isOn } from '../../../pure/flag';

const markup = (name: string): string => div(name)[0].outerHTML;

/** The places that the date and time pickers fill. Two times are the ends of a range. */
export function getHolders(date?: unknown, time?: unknown, checkable?: unknown): string {
  const times = time === true ? 1 : Math.min(Number(time) || 0, 2);
  return [
    isOn(checkable) ? markup('checkable-holder') : '',
    isOn(date) ? markup('datepicker-holder') : '',
    markup('timepicker-holder').repeat(times),
  ].join('');
}

/** Puts a box into its holder that, while it is ticked, stands in place of the container's pickers. They keep their texts. */
export function addBox(container: JQuery, text: Content): JQuery {
  const holder = container.find('.checkable-holder');
  const mark = newElement('i', '', icon.checkbox2);
  const hint = div('checkable-hint', label('click_to_change_date'));
  const box = asButton(div('checkable', [mark, div('', [div('checkable-text', text), hint])]));
  box.attr({ role: 'checkbox', 'aria-checked': false }).appendTo(holder);
  return box.on('click', () => {
    const isTicked = holder.toggleClass('checked').hasClass('checked');
    box.attr('aria-checked', String(isTicked));
    mark.attr('class', isTicked ? `${icon.checkbox2_checked} error-green` : icon.checkbox2);
    hint.css('display', isTicked ? '' : 'none');
    container.find('.datepicker-holder, .timepicker-holder').css('display', isTicked ? 'none' : '');
  });
}
