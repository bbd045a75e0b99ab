import type { Unset } from '../../../../pure/nothing';
import type { Form } from '../../form';
import { withLineBreaks } from '../line-breaks';
import { languageBar } from './bar';

type OnText = ((text: string) => void) | Unset;

/** No field of its own: the bar of languages, for types of plug-ins. They keep texts in the buttons' `data-value`. */
export function render(
  form: Form,
  value?: unknown,
  beforeSwitch?: ((active: JQuery, pressed: JQuery) => void) | Unset,
  onSwitch?: OnText,
  onTranslated?: OnText,
): JQuery {
  return languageBar(form, value, {
    beforeSwitch,
    onSwitch: (text) => onSwitch && onSwitch(withLineBreaks(text)),
    onTranslated: (text) => onTranslated && onTranslated(withLineBreaks(text)),
  });
}
