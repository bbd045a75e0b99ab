import { parseJson } from '../../../pure/json';
import { registered } from '../../../pure/registry';
import type { Id } from '../../../types/content';
import { asButton } from '../../ui/elements/as-button';
import { attr } from '../../ui/elements/element';
import { part } from '../../ui/elements/part';
import { cache } from '../cache/cache';
import type { Drawing } from '../renderer/drawing';

/** An article that is one coloured button: a plug-in says what it does. */
export function linkButton(article: JQuery, { args, column }: Drawing): JQuery {
  const options = column('article_opts');
  const block = part('div', 'text_link_btn_block', {
    class: 'kesto-btn',
    ':style': `{
      '--ink': getWords(${options}, '--ink'),
      backgroundColor: getColor(${options}, 'btnColor'), color: getColor(${options}, 'fontColor')
    }`,
    'v-bind:class': `getBtnSize(${options})`,
  });
  block.append(
    part('i', 'text_link_btn_icon', {
      'v-bind:class': `getIcon(${options})`,
      ':style': `{
        color: getColor(${options}, 'iconColor'), backgroundColor: getBackgroundColor(${options}, 'iconColor')
      }`,
    }),
    part('div', 'text_link_btn_title', { ':html': `locale(${column('menu_name')})` }),
  );
  if (args.bind.element) asButton(article);
  return attr(article.append(block), {
    'data-designer-title': 'text_link_btn_title',
    'v-bind:class': `[getContainerSize(${options}), getButtonStyle(${options})]`,
  });
}

export const linkButtonMethods = {
  getColor: (options: unknown, name: string): string | undefined => parseJson(options)[name],
  getIcon: (options: unknown): string | undefined => parseJson(options).icon,
  getBtnSize(options: unknown): string {
    const { btnSize } = parseJson(options);
    return btnSize === 'default' ? '' : `btn-${btnSize}`;
  },
  getContainerSize: (options: unknown): string => `btn-container-${parseJson(options).btnSize || 'normal-size'}`,
};

export const chatButtonMethods = {
  ...linkButtonMethods,
  getBtnSize: (options: unknown): string => `btn-${parseJson(options).btnSize}`,
};

type Article = { id_menu: Id };

/** Plug-ins register their buttons under a name that the owner writes into the article's short description. */
const buttonName = ({ id_menu }: Article): string => String(cache.get('articles', 'menu_short_desc', id_menu));

export const linkButtonTaps = {
  element(this: Article): void {
    const act = registered('$KESTO_REGISTER_BUTTON_FUNCTION', buttonName(this));
    if (act) act(this.id_menu);
    else console.warn(`No plug-in has registered the button "${buttonName(this)}".`);
  },
};

/** A plug-in may change or hide its button. */
export function linkButtonMounted(this: Article): void {
  registered('$KESTO_REGISTER_BUTTON_FUNCTION_CONDITION', buttonName(this))?.(this);
}
