import { btn } from '../../../../library/ui/elements/button';
import { div } from '../../../../library/ui/elements/element';
import { escapeHtml } from '../../../../pure/escape-html';
import { isOn } from '../../../../pure/flag';
import type { Unset } from '../../../../pure/nothing';
import { popover } from '../../../ui/popover';
import { findBlocks } from '../../blocks';
import type { Form } from '../../form';
import {
  activeButton,
  buttonFor,
  contentLanguages,
  languageName,
  spreadTexts,
  startLanguage,
  textOf,
  userLanguage,
} from './texts';
import { translateBadge } from './translate-badge';

/** What a field hears from its bar. Texts come as they are stored. */
interface Field {
  beforeSwitch?: ((active: JQuery, pressed: JQuery) => void) | Unset;
  onSwitch(text: string): void;
  /** Only while the language shows that it was asked for. */
  onTranslated(text: string): void;
  isRich?: boolean;
}

const BAR = '.multilanguage-btns';

/** Gives the field that is being drawn a text for each language, and shows that of the start language. */
export function addLanguages(form: Form, frame: JQuery, value: unknown, field: Field): void {
  const bar = languageBar(form, value, field);
  frame[0].prepend(bar[0]);
  frame.attr('data-translator-id', bar.attr('data-translator-id') ?? '').data('bar', bar);
  form.current.block?.[0].classList.add('with-languages');
  follow(bar, startLanguage());
}

/** A button for each of the app's languages; none is active yet. */
export function languageBar(form: Form, value: unknown, field: Field): JQuery {
  const { connectWith, readonly, disabled } = form.current;
  const source = userLanguage();
  const bar = div('block w-100 fleft multilanguage-btns', contentLanguages().map(createButton), {
    role: 'group',
    'aria-label': form.helpers.getLabel() || undefined,
    'data-translator-id': random.string(8),
  });
  spreadTexts(bar, value);
  return bar;

  function createButton(code: string): JQuery {
    const caption = code.toUpperCase();
    const attributes = { 'data-lang': code, 'aria-label': `${caption}: ${languageName(code)}`, 'aria-pressed': false };
    const button = btn('', escapeHtml(caption), (event) => press(button, code, 'isFollowing' in event), attributes);
    return button;
  }

  function press(button: JQuery, code: string, isFollowing: boolean): void {
    const before = activeButton(bar);
    if (field.beforeSwitch) field.beforeSwitch(before, button);
    if (button.is(before)) return;
    before.removeClass('button-active active-down').attr('aria-pressed', 'false');
    button.addClass('button-active active-down').attr('aria-pressed', 'true');
    offerTranslation(button, code !== source && !isOn(readonly) && !isOn(disabled));
    field.onSwitch(textOf(button));
    if (!connectWith || isFollowing) return;
    for (const key of String(connectWith).split(','))
      for (const other of $(findBlocks(form, key.trim())).find(BAR)) follow($(other), code);
  }

  function offerTranslation(button: JQuery, isOffered: boolean): void {
    popover.hide(bar.find('.auto-translate > .badge'));
    bar.children('.auto-translate').remove();
    bar.parent().toggleClass('with-translation', isOffered);
    if (!isOffered) return;
    const translated = (text: string): void => {
      button.attr('data-value', text);
      if (button.is(activeButton(bar))) field.onTranslated(text);
      form.helpers.changed(bar);
    };
    button.after(translateBadge(buttonFor(bar, source), button, !!field.isRich, translated));
  }
}

/** A switch that nobody pressed goes no further. */
function follow(bar: JQuery, code: string): void {
  buttonFor(bar, code).triggerHandler($.Event('click', { isFollowing: true }));
}
