import { isOn } from '../../../pure/flag';
import { div } from '../elements/element';

const markup = (name: string): string => div(name)[0].outerHTML;

/** The places that the date and time pickers fill. Two times are the ends of a range. */
export const dateHolders = {
  getHolders(date?: unknown, time?: unknown, checkable?: unknown): string {
    const times = time === true ? 1 : Math.min(Number(time) || 0, 2);
    return [
      isOn(checkable) ? markup('checkable-holder') : '',
      isOn(date) ? markup('datepicker-holder') : '',
      markup('timepicker-holder').repeat(times),
    ].join('');
  },

  /** Presses the switch "Request for now", as a user would. */
  clickNowBtn(container: JQuery): void {
    container.find('div.checkable').trigger('click');
  },
};
