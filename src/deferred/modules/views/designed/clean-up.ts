import {
  LEFT_ATTRIBUTES,
  LEFT_CLASSES,
  LEFT_HANDLES,
  UNTOUCHED,
} from '../../../../library/content/html-block/clean-row';
import { getText } from '../../../../library/core/get-text';
import type { Place } from '../../../expressions/kinds';
import { resolveMarkup } from '../../../expressions/resolve';
import { DESIGNED, type Drawing } from './drawing';

/** Takes what the designer has left out of everything in an element, and writes its words. */
export function cleanUpContent(root: HTMLElement, { isPreview }: Drawing): void {
  $(root).find(LEFT_HANDLES).remove();
  for (const element of root.querySelectorAll<HTMLElement>(`:not([data-creator="${UNTOUCHED}"])`)) {
    const { dataset, classList } = element;
    for (const name of LEFT_ATTRIBUTES) element.removeAttribute(name);
    // Its looks are in the view's style sheet.
    if (dataset.designer !== undefined) element.removeAttribute('style');
    if (!isPreview) delete dataset.flag;
    else if (dataset.flag) dataset.designerLabel = dataset.flag;
    const left = [...classList].filter((name) => name.includes('popover-') || LEFT_CLASSES.includes(name));
    if (left.length) classList.remove(...left);
  }
  for (const words of root.querySelectorAll<HTMLElement>(`${DESIGNED}[data-locale]`)) writeWords(words);
}

export function writeWords(words: HTMLElement, row?: Place): void {
  words.innerHTML = resolveMarkup(String(getText(words.dataset.locale)), row);
}
