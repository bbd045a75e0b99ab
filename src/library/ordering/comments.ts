import { asText } from '../../pure/as-text';
import { escapeHtml } from '../../pure/escape-html';
import { isOn } from '../../pure/flag';
import { commentsIn, isByStation, isComment } from '../../pure/rows/order';
import type { Comment } from '../../types/orders';
import { div, newElement } from '../ui/elements/element';

/** An order's remarks, the oldest first: as the order's field holds them, or read already. */
type Comments = string | Comment[] | null | undefined;

/** Reads the conversation that an order carries. People wrote these texts: they show as they were written. */
export const comments = {
  getFirstComment(list: Comments): string | undefined {
    const entries = commentsIn(list);
    // One that stands alone may come without its list.
    return isComment(entries[0]) ? entries[0][1] : (entries[1] as string | undefined);
  },

  /** For plug-ins. */
  getLastComment(list: Comments): string | undefined {
    const last = lastOf(list);
    const nested: unknown = last?.[0];
    return isComment(nested) ? nested[1] : last?.[1];
  },

  getComment(list: Comments): JQuery {
    const rows = commentsIn(list).filter(isComment);
    return div(
      'inline-block fleft',
      rows.map(([author, text]) => {
        const words = newElement('span', escapeHtml(text), 'text-italic');
        return div('kesto-block text-left', author ? [newElement('strong', escapeHtml(author)), ' ', words] : words);
      }),
    );
  },

  /** The newest remark if it is the station's own, on request as markup. */
  getLastStationComment(list: Comments, asMarkup?: unknown): string {
    const last = lastOf(list);
    if (!last || !isByStation(last)) return '';
    const [, text = ''] = last;
    return isOn(asMarkup) ? `<div class="kesto-block text-italic f-10">«${escapeHtml(text)}»</div>` : asText(text);
  },
};

function lastOf(list: Comments): Comment | undefined {
  const entries = commentsIn(list);
  const last = entries[entries.length - 1];
  return isComment(last) ? last : undefined;
}
