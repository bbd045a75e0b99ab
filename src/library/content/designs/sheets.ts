import type { Id } from '../../../types/content';
import { darkGround } from './dark-ground';
import { designOf } from './places';
import { writeDesign } from './write-design';

interface Sheet {
  place: string;
  /** Selects the area that the sheet is for. */
  selector: string;
  /** What its text was written from. */
  source: unknown;
  ground: string;
}

const written = new WeakMap<Element, Sheet>();

const sheetId = (designId: Id, place: string): string => `design-${designId}-${place}`;

const sheetsOf = (scope: string): JQuery => $(`style.kesto-designer[scope="${scope}"]`);

/** Writes the sheet of an area for a place, once. */
export function dress(area: JQuery, scope: string, designId: Id, place: string): void {
  const id = sheetId(designId, place);
  if (!area.length || sheetsOf(scope).is((_index, sheet) => sheet.id === id)) return;
  area.attr({ 'data-design-id': designId, 'data-location-id': place });
  const selector = `[data-design-scope="${scope}"][data-design-id="${designId}"]`;
  const sheet = $('<style class="kesto-designer">').attr({ id, 'data-design-id': designId, scope });
  write(sheet[0], { place, selector, source: designOf(place), ground: darkGround() });
  sheet.appendTo(document.body);

  vrel.play.designScopesConnections[`[data-design-scope="${scope}"]`] = [scope];
  vrel.play.designScopeCheckInterval ||= window.setInterval(() => {
    removeLost();
    renewSheets();
  }, 1000);
}

function write(element: Element, sheet: Sheet): void {
  written.set(element, sheet);
  element.textContent = writeDesign(sheet.source, sheet.selector);
}

/** An area that shows another place no longer wears what it wore before. */
export function removeOthers(scope: string, designId: Id, places: string[]): void {
  const kept = places.map((place) => sheetId(designId, place));
  sheetsOf(scope)
    .filter((_index, { id }) => !kept.includes(id))
    .remove();
}

function removeLost(): void {
  const { designScopesConnections: connections } = vrel.play;
  for (const [selector, scopes] of Object.entries(connections)) {
    if (document.querySelector(selector)) continue;
    for (const scope of scopes) sheetsOf(scope).remove();
    delete connections[selector];
  }
}

/** Businesses change their designs and colours while guests look on. */
export function renewSheets(): void {
  for (const element of $('style.kesto-designer[scope]').get()) {
    const sheet = written.get(element);
    if (!sheet) continue;
    const [source, ground] = [designOf(sheet.place), darkGround()];
    if (source !== sheet.source || ground !== sheet.ground) write(element, { ...sheet, source, ground });
  }
}
