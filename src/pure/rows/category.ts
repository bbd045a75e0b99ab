import type { CategoryRow, Id } from '../../types/content';
import { isOn } from '../flag';
import { parseJson } from '../json';
import { isUnset } from '../nothing';

/** The kind that a plug-in has given the category. Usual ones have none. */
export function categoryType(category?: CategoryRow): string | undefined {
  const { type } = parseJson(category?.category_opts);
  return isUnset(type) ? undefined : type;
}

/** The category that a tap opens: some only lead to another one. */
export function categoryTarget(id: Id, category?: CategoryRow): Id {
  const { is_link, is_link_category } = parseJson(category?.category_opts);
  return isOn(is_link) && is_link_category ? is_link_category : id;
}
