import { formBlock, helperSymbol, horizontalScrollableDiv } from './blocks';
import { btn, btn_squared, link } from './button';
import { closeIcon } from './close-icon';
import { controls } from './controls';
import { display } from './display';
import { attr, div, newElement } from './element';
import { icon } from './icon';
import { img } from './img';

/** The builders of all screens. Each returns a fresh element (`icon` its markup) that the caller puts where it wants. */
export const elements = {
  new: newElement,
  div,
  attr,
  icon,
  btn,
  btn_squared,
  label: formBlock,
  link,
  closeIcon,
  helperSymbol,
  horizontalScrollableDiv,
  img,
  ...display,
  ...controls,
};
