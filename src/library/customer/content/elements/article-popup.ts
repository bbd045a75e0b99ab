import { isOnlyShown } from '../../../../pure/rows/article';
import type { Id } from '../../../../types/content';
import { orderArticle } from '../../../content/articles/order-article';
import { showDetails } from '../../../content/details/details';
import { rules } from '../../../ordering/rules';
import { btn } from '../../../ui/elements/button';
import { icon } from '../../../ui/elements/icon';
import { icons } from '../../../ui/icons/icons';
import { modal } from '../../../ui/modal';

/** A tap on a part of the article is one on the article too, and some people tap twice: it opens once. */
let popup: JQuery | undefined;

/** Shows the article's picture and description, with a way to order it if it can be ordered. */
export function showArticle(id: Id, underlinesLinks = false): void {
  const article = kesto_get_localCache('articles', id);
  if (!article || popup?.is('body > [aria-hidden="false"]')) return;
  const order = (): void => {
    modal.closeLast();
    orderArticle(id);
  };
  const text = kesto_get_custom_text(global_settings.ecommerce_default_btn_text, 'add');
  const add = btn('button-green', `${text} ${icon(icons.confirm)}`, order);
  const buttons = !isOnlyShown(article) && rules.isArticleBuyable(id) ? [add] : [];
  const details = { name: article.menu_name, description: article.menu_desc, pictureId: article.menu_pics };
  popup = showDetails(details, true, buttons, { force_fullscreen: true });
  popup.find('.kesto-details-words a').toggleClass('text-underline', underlinesLinks);
}
