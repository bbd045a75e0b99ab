import { withId } from '../../../../pure/selectors';
import { DESIGNED } from './drawing';

/** The markup of a view inside that of its template: its own texts on the template's elements, and its own elements. */
export function withTemplate(own?: string, template?: string): string {
  if (!own || !template) return template || own || '';
  const [source, target] = [own, template].map(parse);
  const inTarget = (id?: string): HTMLElement | null => (id ? target.content.querySelector(withId(id)) : null);

  const walk = (parent: ParentNode, parentId?: string): void => {
    for (const child of Array.from(parent.children) as HTMLElement[]) {
      const { id, template: isCopy } = child.dataset;
      if (id === undefined) continue;
      if (isCopy !== '1') (parentId ? inTarget(parentId) : target.content)?.append(child);
      else {
        takeOver(child, inTarget(id));
        walk(child, id);
      }
    }
  };
  walk(source.content);
  return target.innerHTML;
}

const parse = (markup: string): HTMLTemplateElement =>
  Object.assign(document.createElement('template'), { innerHTML: markup });

function takeOver(copy: HTMLElement, original: HTMLElement | null): void {
  if (!original) return;
  const { designerState } = copy.dataset;
  if (designerState !== undefined) original.dataset.designerState = designerState;
  const [words, place] = [copy, original].map((element) => $(element).children(DESIGNED)[0]);
  if (!words || !place) return;
  place.innerHTML = words.innerHTML;
  // Else the template's words would be written over these.
  if (words.dataset.locale === undefined) delete place.dataset.locale;
  else place.dataset.locale = words.dataset.locale;
}
