import { getText } from '../../../library/core/get-text';
import { btn_squared } from '../../../library/ui/elements/button';
import { box } from '../../../library/ui/elements/display/tiles';
import { type Content, div } from '../../../library/ui/elements/element';
import { modal } from '../../../library/ui/modal';
import type { Modal, ModalOptions } from '../../../library/ui/modal/options';
import { isClosed } from '../../../library/ui/modal/stack';
import { eachListed } from '../../../pure/each-listed';
import type { Unset } from '../../../pure/nothing';

type Text = string | Record<string, string>;

interface Choice {
  title?: Text;
  text?: Text;
  icon?: string;
  class?: string;
  click?: (dialog?: Modal) => void;
  /** The choice shows only when this returns true. */
  condition?: () => unknown;
  /** There is nothing to choose: the click runs at once, and no dialog opens. */
  call?: boolean;

  // Large buttons
  /** Width in twelfths of the row; phones give each the whole row. */
  size?: number | string;
  /** Shown large in place of the icon. */
  button_text?: string;

  /** A box that looks as if it opens something. */
  clickable?: boolean;
}

type Choices = Record<string, Choice> | Choice[];

interface ButtonOptions extends ModalOptions {
  wide?: boolean;
  small_font?: boolean;
  big_icons?: boolean;
  /** Stands before the buttons. */
  content?: Content;
}

const shown = (text?: Text): string => getText(text, true);

/** Asks to choose among large buttons. */
export function buttons(
  title: Content,
  entries: Choices,
  cancellable?: boolean,
  footerButtons?: JQuery[] | Unset,
  closeOnClick?: boolean,
  given?: ButtonOptions | Unset,
): Modal | undefined {
  const opts = given || {};
  const draw = (entry: Choice, choose: () => void): JQuery => {
    const { button_text } = entry;
    const { small_font } = opts;
    const [name, text] = [shown(entry.title), shown(entry.text)];
    const size = entry.size || 6;
    const button = btn_squared(size, 12, entry.class, entry.icon, name, text, choose, {
      button_text,
      small_font,
    });
    return button.toggleClass('bigger', !!opts.big_icons).toggleClass('small-font', !!small_font);
  };
  const { content, ...settings } = opts;
  const options = opts.wide ? { ...settings, width: 1280 } : settings;
  return ask(title, entries, draw, content, cancellable, footerButtons, closeOnClick, options);
}

/** Three steps that follow each other, as one row of buttons with arrows between them. */
export function threeButtons(entries: Choices): void {
  const arrow: Choice = {
    size: 1,
    class: 'next-step',
    icon: 'kesto-icon kesto-icon-chevron-right button-grey opacity-4 m-top-50',
  };
  const row = Object.values(entries)
    .slice(0, 3)
    .flatMap((entry, position) => [...(position ? [arrow] : []), { size: 3, ...entry }]);
  const spacer: Choice = { size: '0-5', class: 'next-step' };
  const dialog = buttons('', [spacer, ...row], true, [], true, { wide: true, small_font: true, big_icons: true });
  dialog?.find('.vrel-modal-choices').addClass('vrel-modal-steps');
  dialog?.find('.next-step').parent().addClass('col-xs-none').removeAttr('tabindex role');
}

/** Asks to choose in a list of boxes. */
export function boxes(
  title: Content,
  entries: Choices,
  cancellable?: boolean,
  footerButtons?: JQuery[] | Unset,
  closeOnClick?: boolean,
  opts?: ModalOptions | Unset,
): Modal | undefined {
  const draw = (entry: Choice, choose: () => void): JQuery => {
    const look = `${entry.icon || ''} ${entry.class || ''}`.trim();
    const tile = box(look, shown(entry.title), shown(entry.text), choose);
    return entry.clickable ? tile.attr('data-clickable', 1) : tile;
  };
  return ask(title, entries, draw, null, cancellable, footerButtons, closeOnClick, opts);
}

function ask(
  title: Content,
  entries: Choices,
  draw: (entry: Choice, choose: () => void) => JQuery,
  before: Content,
  cancellable?: boolean,
  footerButtons?: JQuery[] | Unset,
  closeOnClick?: boolean,
  opts?: ModalOptions | Unset,
): Modal | undefined {
  const offered = eachListed(
    entries,
    'the choices of a dialog',
    (entry) => (!entry.condition || entry.condition() === true) && entry,
  );
  const immediate = offered.filter(({ call }) => call === true);
  for (const { click } of immediate) click?.();
  if (immediate.length) return undefined;

  const list = offered.map((entry) =>
    draw(entry, () => {
      if (isClosed(dialog)) return;
      if (closeOnClick) dialog.close();
      entry.click?.(dialog);
    }),
  );
  const content = div('vrel-modal-choices', [before, ...list]);
  const dialog: Modal = modal.new(title || label('please_choose'), content, cancellable, footerButtons, null, opts);
  return dialog;
}
