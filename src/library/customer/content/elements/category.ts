import { isUnset } from '../../../../pure/nothing';
import type { Id } from '../../../../types/content';
import { categoryPage } from '../../../content/cache/categories';
import { play } from '../../../content/play';
import { temp } from '../../../content/renderer/state';
import { stayHere } from '../../../core/trip';
import { statistic } from '../../../server/statistic';
import { letIn } from '../protected';

interface CategoryArgs {
  /** Takes the place of everything that a tap does, save for the statistic. */
  category_click?: (id: Id) => void;
  /** Runs when the page has opened. */
  additional_category_click?: (instance: any, id: Id) => void;
  displayParentCategory?: unknown;
}

type Tap = (this: any) => void;

/** Draws a category that opens when it is tapped, or only returns what a tap does. */
export function getCategory(
  id: Id,
  container?: JQuery | null,
  args?: CategoryArgs | null,
  returnBindFunction = false,
): Tap | undefined {
  if (isUnset(id) || !kesto_get_localCache('cats', id)) return undefined;
  const element = tapOn(id, args ?? {});
  if (returnBindFunction === true) return element;
  if (container)
    play.category(id, container, { bind: { element }, displayParentCategory: args?.displayParentCategory });
  return undefined;
}

function tapOn(id: Id, { category_click, additional_category_click }: CategoryArgs): Tap {
  return function (this: any) {
    if (this?.prevent) {
      this.prevent = false;
      return;
    }
    statistic.add(`a:c:${id}`);
    stayHere();
    if (category_click) {
      category_click(id);
      return;
    }
    const { offer, category } = categoryPage(id);
    const open = (): void => {
      if (!letIn(category, open)) return;
      vrel.platforms.mobile.modules.content.show_content(offer, category);
      temp.header_instance.setState(false);
      additional_category_click?.(this, id);
    };
    open();
  };
}
