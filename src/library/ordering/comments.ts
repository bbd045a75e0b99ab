import { escapeHtml } from '../../pure/escape-html';
import { isOn } from '../../pure/flag';
import { parseJson } from '../../pure/json';
import { sameId } from '../../pure/same-id';

/** Who wrote it, what, when in Unix seconds, and its kind. */
type Comment = [author: string, text: string, time: number, kind: number | string];
/** An order's remarks, the oldest first: as the order's field holds them, or read already. */
type Comments = string | Comment[] | null | undefined;

const BY_STATION = 2;

/** Reads the conversation that an order carries. People wrote these texts: they show as they were written. */
export const comments = {
  getFirstComment(list: Comments): string | undefined {
    const entries = read(list);
    // One that stands alone may come without its list.
    return isComment(entries[0]) ? entries[0][1] : (entries[1] as string | undefined);
  },

  getLastComment(list: Comments): string | undefined {
    const last = lastOf(list);
    const nested: unknown = last?.[0];
    return isComment(nested) ? nested[1] : last?.[1];
  },

  getComment(list: Comments): JQuery {
    const { div, new: element } = vrel.ele;
    const rows = read(list).filter(isComment);
    return div(
      'inline-block fleft',
      rows.map(([author, text]) => {
        const words = element('span', escapeHtml(text), 'text-italic');
        return div('kesto-block text-left', author ? [element('strong', escapeHtml(author)), ' ', words] : words);
      }),
    );
  },

  /** The newest remark if it is the station's own, on request as markup. */
  getLastStationComment(list: Comments, asMarkup?: unknown): string {
    const [, text = '', , kind] = lastOf(list) ?? [];
    if (!sameId(kind, BY_STATION)) return '';
    return isOn(asMarkup) ? `<div class="kesto-block text-italic f-10">«${escapeHtml(text)}»</div>` : text;
  },
};

function read(list: Comments): unknown[] {
  const entries = parseJson(list, false, true);
  return Array.isArray(entries) ? entries : [];
}

const isComment = (entry: unknown): entry is Comment => Array.isArray(entry);

function lastOf(list: Comments): Comment | undefined {
  const entries = read(list);
  const last = entries[entries.length - 1];
  return isComment(last) ? last : undefined;
}
