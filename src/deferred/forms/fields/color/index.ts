import { btn } from '../../../../library/ui/elements/button';
import { div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { isOn } from '../../../../pure/flag';
import { own } from '../../../../pure/own';
import { tellHook } from '../../../expressions/hook-code';
import { colorPicker, colourIn, showColour } from '../../../pickers/colour';
import { colourTexts } from '../../../pickers/colour/read';
import type { Form } from '../../form';
import { type Options, optionsOf } from '../../options';

/** A colour, typed or picked. One of the business's palette is stored as its variable, so that it follows the palette. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const block = form.helpers.getBlock(form.current.block);
  const stored = String(form.helpers.getVal() || '');
  const shown = own(paletteOf(option), /^var\(--color-picker-(\d+)\)$/.exec(stored)?.[1] ?? '') ?? stored;
  if (!stored) block.attr('data-no-color', 1);
  if (isOn(option('return_hex'))) block.attr('data-hex-color', 1);

  const picker = colorPicker.pick(shown, !isOn(option('no_transparency')), (...texts) => {
    block.removeAttr('data-no-color data-empty-color');
    offerDefault(true);
    const [c1, c2, c3] = texts.map((text) => asVariable(text, option));
    tellHook(option('keyUp'), { c1, c2, c3 });
    form.helpers.changed(picker);
  });
  const toDefault = btn('button-small empty-color', '', () => {
    block.attr('data-empty-color', 1);
    showColour(picker, '');
    offerDefault(false);
    form.helpers.changed(picker);
  });
  function offerDefault(isOffered: boolean): void {
    toDefault.toggleClass('button-new-blue', isOffered).toggleClass('button-border disabled', !isOffered);
    toDefault.attr('aria-disabled', String(!isOffered));
    toDefault.html(`${icon(isOffered ? globalThis.icon.reload : icons.check)} ${label('default')}`);
  }

  offerDefault(!!stored);
  if (isOn(option('triggerKeyUp'))) tellHook(option('keyUp'), { c1: shown });
  return div('vrel-form-color', [picker, isOn(option('allow_no_color')) && toDefault]);
}

/** The column that edits the palette can't refer to it. */
const paletteOf = (option: Options): Record<string, string> =>
  (!isOn(option('isColorPicker')) && globalThis.$KESTO_COLOR_PICKER_INDEX) || {};

function asVariable(text: string, option: Options): string {
  const rgb = colourTexts(text)?.rgb;
  const entry = rgb && Object.entries(paletteOf(option)).find(([, colour]) => colourTexts(colour)?.rgb === rgb);
  return entry ? `var(--color-picker-${entry[0]})` : text;
}

export function collect(form: Form): string | null | undefined {
  const root = form.form_collect.current;
  const block = form.helpers.getBlock(root);
  if (block.attr('data-no-color')) return undefined;
  if (block.attr('data-empty-color')) return null;
  const { rgb, hex } = colourIn(root.find('.kesto-colour'));
  return asVariable(block.attr('data-hex-color') ? hex : rgb, optionsOf(form, root));
}

export const example = 'rgba(0,0,0)';
