import { FACEBOOK, TWITTER } from '../../../pure/deployment';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { labelWith } from '../../../pure/label-with';
import type { Id } from '../../../types/content';
import { weather } from '../../device/weather/weather';
import { newElement } from '../../ui/elements/element';
import { part } from '../../ui/elements/part';
import { onTap } from '../renderer/on-tap';
import type { Template } from '../renderer/template';

const WEATHER_CHECK = 60_000;

const widget =
  (name: string, markup?: string): Template =>
  (article, { args, column }) =>
    article.append(
      part('div', name, {
        ...(markup && { ':html': `${markup}(${column('article_opts')})` }),
        ...onTap(args, name),
      }),
    );

export const widgets = {
  widget_facebook: widget('widget_facebook', 'getFacebookIframe'),
  widget_twitter: widget('widget_twitter', 'getTwitterIframe'),
  widget_weather: widget('widget_weather'),
};

/** Shows a page of the network in a frame, as wide as the article. */
export function getFacebookIframe(this: { id_menu: Id }, options: unknown): string {
  const chosen = parseJson(options);
  const article = $(`.kesto-element-articles[data-id="${this.id_menu}"]`);
  const query = {
    channel: FACEBOOK.channel,
    hide_cover: isOn(chosen.hide_cover_photo),
    hide_cta: isOn(chosen.hide_cta),
    href: chosen.widget_data,
    locale: navigator.language.replace('-', '_'),
    sdk: 'joey',
    show_facepile: true,
    width: Math.round(article.width() ?? 0),
    small_header: isOn(chosen.small_header),
    tabs: ['messages', 'events', 'timeline'].filter((tab) => isOn(chosen[tab])).join(),
  };
  const src = `${FACEBOOK.host}/v2.12/plugins/page.php?${$.param(query)}`;
  return part('iframe', 'widget_facebook_iframe', { src })[0].outerHTML;
}

/** A link to an account, which the network's script turns into the account's latest messages. */
export function getTwitterIframe(options: unknown): string {
  const { widget_data: account } = parseJson(options);
  if (!account) return '';
  addTimelineScript();
  const link = newElement('a', null, 'twitter-timeline').text(labelWith('tweets_by', { '%name%': account }));
  return link.attr('href', `${TWITTER.host}/${encodeURIComponent(account)}?ref_src=twsrc%5Etfw`)[0].outerHTML;
}

/** The script reaches all that the page does: it runs only in the form that the platform has checked. */
function addTimelineScript(): void {
  const id = 'twitter-timeline-script';
  if (!TWITTER.integrity || document.getElementById(id)) return;
  const script = document.createElement('script');
  Object.assign(script, { id, async: true, charset: 'utf-8', crossOrigin: 'anonymous' });
  Object.assign(script, { integrity: TWITTER.integrity, src: TWITTER.script });
  document.body.append(script);
}

export function weatherMounted(this: any): void {
  const options = parseJson(this.article_opts);
  const place = options.widget_data;
  let isKnown = false;
  const draw = (): void =>
    weather.get(place, (record) => {
      isKnown = true;
      // The owner's name for the place comes first; a point on the map has only that of the service.
      const name = place.includes('coords;') ? record.name : place;
      $(this.$el)
        .empty()
        .append(weather.html({ ...record, name }, options));
    });
  draw();
  // A page that was open over night would go on with yesterday's.
  const timer = setInterval(() => {
    if (!this.$el.isConnected) clearInterval(timer);
    else if (isKnown && !weather.cache.get(place)) draw();
  }, WEATHER_CHECK);
}
