import { labelHtml } from '../../pure/label-html';
import type { Unset } from '../../pure/nothing';

/** Elements that can draw themselves again, when their language or their record has changed. */
export const react = {
  /** Updates the given elements, or those inside a container. An element that fails doesn't hold up the others. */
  react<Elements>(container?: any, selector?: string | null, elements?: Elements): Elements | undefined {
    const marked = elements ? $(elements as any) : $(container).find(selector || '[data-react]');
    marked.filter('[data-react]').each((_index, element) => {
      try {
        $(element).triggerHandler(element.dataset.react as string);
      } catch (error) {
        console.warn('react error...: ', error);
      }
    });
    return elements;
  },

  /** Gives an element its update function, in place of an earlier one. */
  on<T extends JQuery | Element>(element: T, fn: (element: T) => void): T {
    const target = $(element as Element);
    const earlier = target.attr('data-react');
    if (earlier) target.off(earlier);
    const event = `reactseq${random.string(8)}`;
    target.attr('data-react', event).on(event, () => fn(element));
    return element;
  },

  /** Translates all texts that stand in the page as label elements. */
  labels(): void {
    $('kesto-label').each((_index, element) => {
      $(element).html(labelHtml(element.dataset.label ?? ''));
    });
  },

  apply<T extends JQuery | Element>(element: T, attributes?: Record<string, any> | Unset): T {
    $(element as Element).attr(attributes || {});
    return element;
  },
};

/** Has these elements draw themselves again. */
export const renew = (elements: JQuery): void => void react.react(null, null, elements);

/** Draws an element now, and in the same way whenever it is renewed. */
export const keepDrawn = (element: JQuery, draw: (element: JQuery) => void): void => renew(react.on(element, draw));
