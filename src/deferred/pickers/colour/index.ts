import { asButton } from '../../../library/ui/elements/as-button';
import { div, newElement } from '../../../library/ui/elements/element';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { whenRemoved } from '../../ui/when-removed';
import { hidePanel, openPanel } from './panel';
import { type ColourTexts, colourTexts } from './read';

export const colorPicker = {
  /** An input for a colour, which may be typed or picked. Each change tells it as rgb, as hex, and as it stands there. */
  pick(
    value?: string | Unset,
    allowTransparency?: unknown,
    onChange?: ((rgb: string, hex: string, text: string) => void) | Unset,
    ..._unused: unknown[]
  ): JQuery {
    const attributes = { name: 'pick', type: 'text', autocomplete: 'off', autocapitalize: 'off', spellcheck: 'false' };
    const input = newElement('input').attr(attributes) as JQuery<HTMLInputElement>;
    // Opens the panel without a screen keyboard, which would cover it.
    const swatch = asButton(div('kesto-colour-swatch', '', { 'aria-label': label('colour_choose') }));
    const picker = div('kesto-colour', [input, swatch]);
    showColour(picker, value || '');

    input.add(swatch).on('click', () => openPanel(input[0], isOn(allowTransparency)));
    input.on('input', () => {
      const text = input[0].value;
      const colour = colourTexts(text, isOn(allowTransparency));
      if (!colour) return;
      note(picker, text);
      picker.data('hasAlpha', isOn(allowTransparency));
      if (onChange) onChange(colour.rgb, colour.hex, text);
    });
    // What is no colour gives way to the last one.
    input.on('change', () => showColour(picker, picker.data('colour')));
    whenRemoved(picker, () => hidePanel(input[0]));
    return picker;
  },

  hide: (): void => hidePanel(),
};

export function showColour(picker: JQuery, text: string): void {
  picker.children('input').val(text);
  note(picker, text);
}

function note(picker: JQuery, text: string): void {
  picker.data('colour', text).toggleClass('is-empty', !text);
  picker.children('.kesto-colour-swatch').css('color', '').css('color', text);
}

/** What the picker was given keeps its transparency; a value that it can't read comes back as it is. */
export function colourIn(picker: JQuery): ColourTexts {
  const text: string = picker.data('colour');
  return colourTexts(text, picker.data('hasAlpha')) ?? { rgb: text, hex: text };
}
