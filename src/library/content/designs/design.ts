import { isUnset } from '../../../pure/nothing';
import type { Id } from '../../../types/content';
import { olderParts } from './older-parts';
import { connectedPlace, currentPlace } from './places';
import { dress, removeOthers, renewSheets } from './sheets';

/**
 * Dresses an area of the page in the design that the business made for a place: an app view, or a page of a group app.
 * The sheet lives as long as the area, and follows changes of the design. Returns the area, or with `returnMap` the
 * parts of older designs with their names.
 */
export function design(
  designId?: Id | null,
  container?: JQuery | Element | null,
  locationId?: Id | null,
  returnMap?: boolean,
  invert?: boolean,
  inner?: boolean,
): any {
  const id = isUnset(designId) ? 1 : designId;
  if (Number(id) === 0) return container;
  if (returnMap === true) return invert === true ? inverted(olderParts) : olderParts;

  renewSheets();
  const area = $((container ?? []) as HTMLElement);
  const place = String(isUnset(locationId) ? currentPlace() : locationId);
  const places = inner === true ? [place] : [connectedPlace(place), place].filter((found) => !isUnset(found));
  const scope = area.attr('data-design-scope') ?? random.string(20);
  area.attr('data-design-scope', scope);
  if (inner !== true) removeOthers(scope, id, places);
  // Where both match, the place's own rules win over those of the view that it is connected with: they come later.
  for (const shown of places) dress(area, scope, id, shown);
  return container;
}

const inverted = (map: Record<string, string>): Record<string, string> =>
  Object.fromEntries(Object.entries(map).map(([part, name]) => [name, part]));
