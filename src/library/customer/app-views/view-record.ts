import { isRecord } from '../../../pure/deep-merge';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import type { ViewData } from '../shown-view/show';

/** A view as its owner has published it, in the older or in the newer form. */
export interface ViewRecord {
  /** Is another one after each change. */
  ts?: unknown;
  data?: string;
  ContentUploaderV2?: Record<string, any>;
}

/** These are stored as they are. */
const PLAIN = ['others', 'docs'];

export function readViewRecord({ data, ContentUploaderV2: groups }: ViewRecord): ViewData {
  const view: ViewData = groups
    ? Object.fromEntries(Object.entries(groups).map(([name, group]) => [name, readGroup(name, group)]))
    : parseJson(data);
  // A video has a picture of its own id.
  for (const [id, video] of Object.entries<any>(view.vids ?? {})) {
    view.pics ??= {};
    if (video) view.pics[id] = video.src;
  }
  return view;
}

/** The newer form keeps each row as text. The database returns ids that follow each other as a list with empty places. */
function readGroup(name: string, group: any): any {
  if (PLAIN.includes(name) || !isRecord(group) || !isOn(group.ContentUploaderV2)) return group;
  const { ContentUploaderV2: _mark, ...rows } = group;
  if (name === 'pics') return rows;
  const isPlain = (id: string, row: unknown): boolean => id === 'newVersion' || !row;
  return Object.fromEntries(Object.entries(rows).map(([id, row]) => [id, isPlain(id, row) ? row : parseJson(row)]));
}
