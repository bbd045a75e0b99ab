import type { Id } from '../../../../types/content';

/** A tap on a part of the article is one on the article too, and some people tap twice: it opens once. */
let popup: JQuery | undefined;

/** Shows the article's picture and description, with a way to order it if it can be ordered. */
export function showArticle(id: Id, underlinesLinks = false): void {
  if (popup?.is('body > [aria-hidden="false"]')) return;
  const { ele, cache, modal, play } = vrel;
  const pictureId = cache.get('articles', 'menu_pics', id);
  const content = ele.div('kesto-details', [
    play.methods._all.hasPicture(pictureId) && ele.img(picture.get(pictureId) ?? ''),
    ele.div(underlinesLinks && 'text-underline', locale(cache.get('articles', 'menu_desc', id))),
  ]);
  const order = (): void => {
    modal.closeLast();
    kesto_call_function('articles', 'orderArticle', { articleId: id });
  };
  const text = kesto_get_custom_text(global_settings.ecommerce_default_btn_text, 'add');
  const add = ele.btn('button-green', `${text} ${ele.icon(vrel.icons.confirm)}`, order);
  const buttons = vrel.rules?.isArticleBuyable(id) === true ? [add] : [];
  const title = locale(cache.get('articles', 'menu_name', id));
  popup = modal.new(title, content, true, buttons, null, { force_fullscreen: true });
}
