import { storage } from '../../../../library/core/storage';
import { btn } from '../../../../library/ui/elements/button';
import { badge } from '../../../../library/ui/elements/display/badge';
import { div, newElement } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { escapeHtml } from '../../../../pure/escape-html';
import { parseJson } from '../../../../pure/json';
import { rightClick } from '../../../ui/context-menu';

const KEY = 'localUser.storedComments';
const MOST = 10;

/** The last comments that were written on this device: in a rush nobody types "Sold out" twice. */
export const quickPicks = {
  remember(text: string): void {
    const texts = stored();
    if (!texts.includes(text)) save([...texts, text].slice(-MOST));
  },

  /** Nothing while there are none. */
  draw(pick: (text: string) => void): JQuery {
    const picks = stored().map((text) => quickPick(text, pick));
    if (!picks.length) return $();
    return div('kesto-station-quick-picks', [newElement('strong', label('last_comments')), picks]);
  },
};

function quickPick(text: string, pick: (text: string) => void): JQuery {
  const mark = badge('', [icon(icons.edit), newElement('span', escapeHtml(text))], () => pick(text));
  const forget = (): void => {
    save(stored().filter((other) => other !== text));
    (stored().length ? mark : mark.parent()).remove();
  };
  rightClick.bindMenu(mark, () => [btn('', `${icon(`${icons.trash} error-red`)} ${label('delete')}`, forget)], true);
  return mark;
}

function stored(): string[] {
  const texts = parseJson(storage.get(KEY));
  return Array.isArray(texts) ? texts : [];
}

const save = (texts: string[]): void => storage.set(KEY, JSON.stringify(texts));
