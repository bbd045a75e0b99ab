import type { Id } from '../../../types/content';
import { entriesOf } from '../renderer/template';
import { blocks } from './blocks';
import { getButtonLabel, getButtonText, getSoldOutText, withName } from './button-label';
import { codeMounted } from './code-block';
import { download, downloadMethods, downloadTaps } from './download';
import { chatButtonMethods, linkButton, linkButtonMethods, linkButtonMounted, linkButtonTaps } from './link-button';
import { orderArticle } from './order-article';
import { getPriceUnit, orderables } from './orderable';
import { getPricingOutput } from './price';
import { getRatingStars, hasRatings } from './rating';
import { getFacebookIframe, getTwitterIframe, weatherMounted, widgets } from './widgets';

type Instance = { id_menu: Id };

/** The kinds of articles that the app knows itself. Plug-ins bring more. */
export const articles = {
  templates: {
    _all: entriesOf(blocks),
    ...entriesOf({
      ...orderables,
      download,
      text_link_btn: linkButton,
      request_btn_chat: linkButton,
      ...widgets,
      /** Its own code fills it. */
      code: (article) => article,
    }),
  },

  methods: {
    _all: {
      getPricingOutput,
      getRatingStars,
      hasRatings,
      getButtonLabel,
      getButtonText,
      getSoldOutText,
      withName,
    },
    download: downloadMethods,
    calendar_flex: { getPriceUnit },
    text_link_btn: linkButtonMethods,
    request_btn_chat: chatButtonMethods,
    widget_facebook: { getFacebookIframe },
    widget_twitter: { getTwitterIframe },
  },

  watchers: { _all: {}, code: { languages: codeMounted } },

  mounted: { code: codeMounted, text_link_btn: linkButtonMounted, widget_weather: weatherMounted },

  bindings: {
    default: {
      MOBILE: {
        btn(this: Instance): void {
          orderArticle(this.id_menu);
        },
      },
    },
    download: { MOBILE: downloadTaps },
    request_btn_chat: {
      MOBILE: {
        element(this: Instance): void {
          kesto_call_function('chats', 'chatButtonClick', { article: localCache.articles?.[this.id_menu] });
        },
      },
    },
    text_link_btn: { MOBILE: linkButtonTaps },
  },
};
