import { isOff, isOn } from '../../../pure/flag';
import { isUnset, type Unset } from '../../../pure/nothing';
import type { Content } from '../elements/element';

/** What a caller may say of a dialog. Unknown keys are allowed: forms pass their whole record. */
export interface ModalOptions {
  /** Replaces the argument of the same name. */
  onCancel?: () => void;
  /** Asked before the user closes the dialog, which stays until `proceed` is called. */
  beforeCancel?: (dialog: Modal, proceed: () => void) => void;
  /** Runs whenever the dialog begins to close, for whatever reason. */
  onCancelReal?: () => void;
  onResize?: () => void;
  /** The dialog holds a form of several steps: the ways out go one step back first. */
  step_system?: boolean;

  no_cancel_button?: boolean;
  cancel_left?: boolean;
  cancel_btn_text?: string;
  top_buttons?: (JQuery | Unset)[];
  footer_html?: Content;
  no_footer?: boolean;

  move_title_to_content?: boolean;
  /** The business's logo and colours in place of the title. */
  corporate_design?: boolean;
  title_no_shadow?: boolean;

  force_fullscreen?: boolean;
  fullscreen_desktop?: boolean;
  no_fullscreen?: boolean;
  width?: number | string;
  zindex?: number;
  appendTo?: string;

  background?: string;
  color?: string;
  dark?: boolean;
  overlay?: boolean;
  overlay_cancel?: boolean;
  overlayColor?: string;
  headerColor?: string;
  animation?: string;
  headerClass?: string;
  contentClass?: string;
  headerFontClass?: string;

  /** The dialog leaves room for the app's bottom bar. */
  social_bar?: boolean;
  show_social_bar?: boolean;

  [other: string]: any;
}

/** A dialog's element, with what its owner does to it later. */
export type Modal = JQuery & {
  setContent(content: Content): void;
  appendContent(content: Content): void;
  close(): void;
};

const SWITCHES = [
  'step_system',
  'no_cancel_button',
  'cancel_left',
  'no_footer',
  'move_title_to_content',
  'corporate_design',
  'title_no_shadow',
  'force_fullscreen',
  'fullscreen_desktop',
  'no_fullscreen',
  'dark',
  'social_bar',
  'show_social_bar',
];

/** The options as their type has them. Those that a business has stored arrive as texts: "0" is off, "800" a width. */
export function readOptions(given?: ModalOptions | Unset): ModalOptions {
  const all = given || {};
  const options: ModalOptions = Object.fromEntries(Object.entries(all).filter(([, value]) => !isUnset(value)));
  for (const name of SWITCHES) options[name] = isOn(all[name]);
  options.move_title_to_content ||= options.corporate_design;
  options.overlay = !isOff(all.overlay);
  options.overlay_cancel = !isOff(all.overlay_cancel);
  const width = Number(options.width);
  if (!Number.isNaN(width)) options.width = width || undefined;
  return options;
}
