import { isOn } from '../../pure/flag';

/** Small services around elements that stand in the page already, or soon will. */
export const elements = {
  object: {
    /** Lists an object's members, for people who look into the app's data. */
    out(record: object): JQuery {
      return $('<div>').append(Object.entries(record).map(([key, value]) => memberRow(key, value)));
    },
  },

  /** Orders the matching elements by an attribute, as numbers unless `asText` is on. They move to the first one's parent. */
  sort<T>(container: T, selector: string, attribute: string, descending?: unknown, asText?: unknown): T {
    const found = $(container as any).find(selector);
    const key = (element: Element): string => element.getAttribute(attribute) ?? '';
    const compare = (one: Element, other: Element): number =>
      isOn(asText)
        ? key(one).toUpperCase().localeCompare(key(other).toUpperCase())
        : (Number(key(one)) || 0) - (Number(key(other)) || 0);
    const sorted = found.get().sort((one, other) => (isOn(descending) ? compare(other, one) : compare(one, other)));
    found.first().parent().append(sorted);
    return container;
  },

  /** What is selected in an input field, or -1 when the user is not in it. */
  getCursorPosition(elements: JQuery): { start: number; end: number } | -1 {
    const field = elements[0] as HTMLInputElement | undefined;
    const start = field?.selectionStart;
    if (field !== document.activeElement || typeof start !== 'number') return -1;
    return { start, end: field?.selectionEnd ?? start };
  },
};

function memberRow(key: string, value: unknown): JQuery {
  if (typeof value === 'object' && value !== null)
    return $('<div class="fleft w-100">').append($('<strong>').text(key), elements.object.out(value));
  return $('<div class="fleft w-100">').append(
    $('<strong class="col-xs-6">').text(key),
    $('<code class="col-xs-6">').text(String(value)),
  );
}
