import { BLACK, contrast, writeColour } from '../../../pure/colours';
import { isOn } from '../../../pure/flag';
import { asLength } from '../../../pure/length';
import { type Content, div, newElement } from '../elements/element';
import { parseColour } from '../read-colour';
import { colourTokens, textOn } from '../tokens';
import type { Modal, ModalOptions } from './options';

/** The parts of a dialog, by the class names that style sheets, forms and plug-ins know. */
export function buildDialog(title: Content, content: Content, options: ModalOptions): Modal {
  const moved = options.move_title_to_content && newElement('h2', title, 'vrel-modal-title');
  const heading = newElement('h2', moved ? '&nbsp;' : title, 'vrelModal-header-title');
  const header = div('vrelModal-header', [heading, div('vrelModal-header-buttons')]);
  const inner = div('', moved);
  inner.append(content as any);
  const wrap = div('vrelModal-wrap', div('vrelModal-content', div('vrel-modal-container fleft w-100 p-10', inner)));
  const footer = div('vrel-modal-footer fleft w-100', [div('vrel-modal-top-buttons'), div('vrel-modal-buttons')]);
  const dialog = div('vrelModal', [header, wrap, footer], {
    id: `modal-${random.string(8)}`,
    role: 'dialog',
    'aria-modal': true,
    tabindex: -1,
  });
  const named = moved || heading;
  const nameIt = (): void => nameDialog(dialog, named, inner);
  nameIt();
  // Without a title it is called by its content, which may come later. A title may still be taken away.
  const changing = hasWords(named[0]) ? named : dialog;
  new MutationObserver(nameIt).observe(changing[0], { childList: true, subtree: true });
  return Object.assign(dialog, {
    setContent: (next: Content) => void inner.empty().append(next as any),
    appendContent: (more: Content) => void inner.append(more as any),
    close: () => vrel.modal.close(dialog),
  });
}

const hasWords = ({ textContent }: HTMLElement): boolean => !!textContent.trim();

/** One without a title is called by what it says. Where that holds fields, typed words would be a part of it. */
function nameDialog(dialog: JQuery, title: JQuery, inner: JQuery): void {
  const headings = (): JQuery => inner.has('input, textarea, select').find('h1, h2, h3, label');
  const name = title.get().find(hasWords) ?? headings().get().find(hasWords) ?? inner[0];
  name.id ||= `title-${random.string(8)}`;
  dialog.attr('aria-labelledby', name.id);
}

/** On a ground where the app's words can't be read, all in the dialog has the colours of an app with that ground. */
function fitColours(dialog: JQuery, background: string): void {
  const ground = parseColour(background);
  const ink = parseColour('var(--ink)') ?? BLACK;
  if (ground && contrast(ink, ground) < 4.5) dialog.css(colourTokens({ ...global_settings, background }));
}

/** Looks that the caller chose. Headers and contents keep their own look on phones. */
export function dress(dialog: Modal, title: Content, options: ModalOptions, isPhone: boolean): void {
  const { globalBackground, globalFontColor } = vrel.modal;
  const background = options.background || globalBackground;
  const colour = globalFontColor || options.color;
  const header = dialog.find('.vrelModal-header');
  const footer = dialog.find('.vrel-modal-footer');
  const width = options.width ?? 600;
  dialog.css({ zIndex: options.zindex ?? '', '--width': asLength(width) });
  if (background) {
    dialog.css('background', background);
    footer.css('background', 'transparent');
    fitColours(dialog, background);
  }
  if (options.headerColor) {
    const ground = parseColour(options.headerColor);
    header.css({ background: options.headerColor, color: ground ? writeColour(textOn(ground)) : '' });
  }
  if (colour) dialog.add(header.find('h2')).css('color', colour);
  if (options.dark) dialog.attr('dark', 1);
  if (options.no_footer) footer.addClass('displayNone');
  if (options.move_title_to_content || options.title_no_shadow || title === ' ') header.addClass('vrelModal-noTitle');
  const isFull = options.force_fullscreen || (options.fullscreen_desktop && !isPhone);
  dialog.toggleClass('vrel-modal-full', !!isFull).toggleClass('vrel-modal-fit', !!options.no_fullscreen && !isFull);
  if (isPhone) dialog.addClass('mobile').toggleClass('no-title', !title);
  else {
    if (options.headerClass) header.addClass(options.headerClass);
    if (options.contentClass) dialog.find('.vrelModal-content').addClass(options.contentClass);
    if (options.headerFontClass) header.find('h2, .vrelModal-button-close').addClass(options.headerFontClass);
  }
  if (options.social_bar) {
    dialog.addClass('show-social-header');
    dialog.toggleClass('show-social-header-with-text', isOn(global_settings.bottom_bar_show_text));
  }
}
