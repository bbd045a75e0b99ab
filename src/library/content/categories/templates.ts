import type { CategoryRow, Id } from '../../../types/content';
import { icon } from '../../ui/elements/icon';
import { part } from '../../ui/elements/part';
import { categories } from '../cache/categories';
import type { Drawing } from '../renderer/drawing';
import { onTap } from '../renderer/on-tap';
import { picturePart } from '../renderer/picture-part';
import { addBlock, entriesOf } from '../renderer/template';

function getPicture(category: JQuery, drawing: Drawing): JQuery {
  const classes = `square: isSquare(${drawing.column('category_pic_type')})`;
  return category.append(picturePart(drawing, 'category_pic', { classes }));
}

function twoColumns(category: JQuery, drawing: Drawing): JQuery {
  const { args, column } = drawing;
  const text = part('div', 'text_container', {
    'v-bind:class': `{ 'text-container-text-only': !hasPicture(${column('category_pic')}) }`,
  });
  for (const name of ['category_name', 'category_subtext'])
    text.append(part('div', name, { ':html': `locale(${column(name)})` }));
  const arrow = icon('ion-chevron-right', { 'data-designer': 'icon' });
  addBlock('cats', 'getPicture', category, drawing);
  return category.append(text, part('div', 'icon_container', onTap(args, 'icon_container'), arrow));
}

/** A category that stands apart from its own says which part of the menu it belongs to. */
function withParent(category: JQuery, drawing: Drawing): JQuery {
  twoColumns(category, drawing);
  const top = drawing.args.displayParentCategory && topCategory(drawing.id);
  if (top)
    part('div', 'category_name', { style: 'display: block !important' })
      .html(locale(top.category_name))
      .appendTo(category.children('[data-designer="text_container"]'));
  return category;
}

/** The highest parent that is known. */
function topCategory(id: Id): CategoryRow | undefined {
  const parents = categories.category.getAllParentCategoriesOfCategory(id);
  return localCache.cats?.[parents[parents.length - 1]];
}

export const categoryTemplates = {
  _all: entriesOf({ getPicture }),
  ...entriesOf({ cats_two_columns: twoColumns, cats: withParent }),
};
