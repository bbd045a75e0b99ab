import { parseJson } from '../../../pure/json';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import type { Id } from '../../../types/content';
import { active } from '../../core/active';
import { isGroupAppAndActive } from '../../core/running-app';

type Designs = Record<string, unknown>;

let text = '';
let designs: Designs = {};

/** All designs, by place. Some servers send them as one long text. */
function allDesigns(): Designs {
  const { design } = localCache;
  if (typeof design !== 'string') return design ?? {};
  if (design !== text) [text, designs] = [design, parseJson(design)];
  return designs;
}

export const designOf = (place: string): unknown => own(allDesigns(), place);

/** The view that is shown. The pages of a group app's list may have designs of their own. */
export function currentPlace(): Id {
  const page = `page-${active.page}`;
  const isList = isGroupAppAndActive() && !isUnset(designOf(page));
  return (isList ? page : loc?.id_location) ?? Object.keys(allDesigns())[0];
}

/** Views may share the design of another one. */
export function connectedPlace(place: string): string {
  const view = app.station_enabled === true ? own<any>(localCache.locs, place) : loc;
  return String(parseJson(view?.opts).connect_with_view || '');
}
