import type { CategoryRow, Id } from '../../../types/content';
import { icon } from '../../ui/elements/icon';
import { part } from '../../ui/elements/part';
import type { PlayArgs } from '../renderer/args';
import { columns } from '../renderer/columns';
import { onTap } from '../renderer/on-tap';
import { picturePart } from '../renderer/picture-part';

const column = columns.getColumnName;

function getPicture(_id: unknown, category: JQuery): JQuery {
  const classes = `square: isSquare(${column('category_pic_type')})`;
  return category.append(picturePart('category_pic', column('category_pic'), { classes }));
}

function twoColumns(id: unknown, category: JQuery): JQuery {
  const text = part('div', 'text_container', {
    'v-bind:class': `{ 'text-container-text-only': !hasPicture(${column('category_pic')}) }`,
  });
  for (const name of ['category_name', 'category_subtext'])
    text.append(part('div', name, { ':html': `locale(${column(name)})` }));
  const arrow = icon('ion-chevron-right', { 'data-designer': 'icon' });
  return getPicture(id, category).append(text, part('div', 'icon_container', onTap('icon_container'), arrow));
}

export const categoryTemplates = {
  _all: { getPicture },
  cats_two_columns: twoColumns,

  /** A category that stands apart from its own says which part of the menu it belongs to. */
  cats(id: Id, category: JQuery, args: PlayArgs): JQuery {
    twoColumns(id, category);
    const top = args.displayParentCategory && topCategory(id);
    if (top)
      part('div', 'category_name', { style: 'display: block !important' })
        .html(locale(top.category_name))
        .appendTo(category.children('[data-designer="text_container"]'));
    return category;
  },
};

/** The highest parent that is known. */
function topCategory(id: Id): CategoryRow | undefined {
  const parents = vrel.helpers.category.getAllParentCategoriesOfCategory(id);
  return localCache.cats?.[parents[parents.length - 1]];
}
