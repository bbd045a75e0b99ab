import { eachListed } from '../../../pure/each-listed';
import type { Unset } from '../../../pure/nothing';
import type { Text } from '../../../types/content';
import { getText } from '../../core/get-text';
import { asButton } from '../../ui/elements/as-button';
import { type Content, div, newElement } from '../../ui/elements/element';
import { icon } from '../../ui/elements/icon';
import { img } from '../../ui/elements/img';
import type { ButtonOptions } from './blocks';
import { blocks } from './blocks';

interface HeaderEntry extends ButtonOptions {
  type?: 'text' | 'icon-text' | 'rounded-text-text' | 'icon' | 'img' | 'content' | string;
  /** Columns of twelve. */
  size?: number | string;
  classes?: string;
  text?: Text;
  /** A ready text, in place of `text`. */
  label?: string;
  /** Shown below a `text` entry. */
  entries?: { text?: Text }[] | Record<string, { text?: Text }>;
  with_icon?: boolean;
  icon?: string;
  rounded_text?: string;
  src?: string;
  content?: Content;
  left_content?: Content;
  right_content?: Content;
  id?: string | number;
  /** Marked from the start. */
  active?: boolean;
  click?: unknown;
  onLoad?: unknown;
}

export interface HeaderDescription {
  classes?: string;
  border?: boolean;
  'max-height'?: boolean;
  logo?: string;
  logo_classes?: string;
  centered?: boolean;
  nav?: HeaderEntry[] | Record<string, HeaderEntry>;
}

/** Returns the element that got the entries. */
export function buildHeader(
  given?: JQuery | Unset,
  target?: JQuery | Element | Unset,
  wanted?: HeaderDescription | Unset,
  centered?: boolean,
): JQuery {
  const description = wanted || globalThis.$header;
  const header = given || vrel.header.new(target || document.body);
  if (!description) return header;
  if (description.classes) header.addClass(description.classes);
  if (description.border === true) header.addClass('with-border');
  if (description['max-height'] === true) header.addClass('with-max-height');

  let place = header;
  if (description.logo) {
    place = div('kesto-header-subcontainer');
    header.addClass('has-logo').append(logo(description.logo, description.logo_classes), place);
  }
  if (centered === true || description.centered === true) place = div('kesto-header-centered').appendTo(place);

  vrel.header.active_header = place;
  eachListed(description.nav, 'the header', addEntry);
  return place;
}

const logo = (source: string, classes?: string): JQuery =>
  div(['kesto-header-logo', classes].filter(Boolean).join(' '), img(source));

function addEntry(entry: HeaderEntry): void {
  const block = build(entry);
  if (entry.id !== undefined) block.attr('data-id', entry.id);
  if (typeof entry.onLoad === 'function') entry.onLoad(block);
  if (entry.active === true) vrel.header.activate(block);
}

function build(entry: HeaderEntry): JQuery {
  const { size = '', classes } = entry;
  const act = (): void => {
    if (typeof entry.click === 'function') entry.click();
  };
  const open = (block: JQuery): void => {
    vrel.header.activate(block);
    act();
  };
  const text = entry.label || textOf(entry);
  switch (entry.type) {
    case 'text':
      return answer(textBlock(entry), open);
    case 'icon-text':
      return blocks.new_icon_text(size, entry.icon ?? '', text, classes, open, entry);
    case 'rounded-text-text':
      return answer(roundedBlock(entry, text), open);
    case 'icon':
      return blocks.new_icon(entry.icon ?? '', open);
    case 'img':
      return blocks.new_img(size, entry.src ?? '', classes, act, entry);
    case 'content':
      return blocks.new_content(size, entry.content, classes, act, entry);
    default:
      return answer(blocks.new_block(size, entry.left_content, entry.right_content, classes), open);
  }
}

const textOf = ({ text }: { text?: Text }): string => getText(text, true);

function answer(block: JQuery, open: (block: JQuery) => void): JQuery {
  return asButton(block).on('click', () => open(block));
}

function textBlock(entry: HeaderEntry): JQuery {
  const block = blocks.new_text(entry.size ?? '', textOf(entry), entry.classes);
  const inner = block.children('div');
  if (entry.text_classes) inner.addClass(entry.text_classes);
  if (!entry.entries) return block;
  const lines = Object.values(entry.entries).map((line) => div('kesto-header-subentry', textOf(line)));
  const classes = `kesto-header-subentry-container${entry.with_icon === true ? ' with-icon' : ''}`;
  inner.append(div(classes, lines));
  return block.addClass('has-subentries');
}

/** A round button with a letter or two, or the profile icon. Its words are for plug-ins to show. */
function roundedBlock({ size = '', classes, rounded_text }: HeaderEntry, text: string): JQuery {
  const shown = rounded_text || icon('kesto-icon kesto-icon-profile-17 myaccount m-0');
  const button = div('button-rounded kesto-header-rounded-text-btn button-wbya no-box-shadow', shown);
  const words = newElement('span', text, 'block w-100 fleft f-13 fw-600 displayNone');
  return blocks.new_text(size, [button, words], classes).addClass('text-center p-0');
}
