import { PLAYERS } from '../../pure/deployment';
import { escapeHtml } from '../../pure/escape-html';
import { isOn } from '../../pure/flag';
import type { Unset } from '../../pure/nothing';
import { safeUrl } from '../../pure/safe-url';

type Options = Record<string, any> | Unset;

/** Markup of players: those of video services, and the page's own. */
export const video = {
  /** Reads a stored reference, "type=youtube&v_id=abc". */
  getParamsFromSaved(saved: unknown): { type?: string; id?: string } {
    if (typeof saved !== 'string') return {};
    const params = { type: 'fb', id: 'fb' };
    for (const pair of saved.split('&')) {
      const [name, value = ''] = pair.split('=');
      if (name === 'type') params.type = value;
      if (name === 'v_id') params.id = value;
    }
    return params;
  },

  /** Nothing for a service that we don't know. */
  embeddVideo(videoId: string, type: string, options?: Options): string | undefined {
    const id = encodeURIComponent(videoId);
    const { mute, loop } = options || {};
    const repeats = isOn(loop);
    if (type === 'youtube') {
      const sound = isOn(mute) && 'mute=1';
      const repeat = repeats && `loop=1&playlist=${id}`;
      const query = ['autoplay=1', sound, 'showinfo=0', 'controls=0', repeat, 'iv_load_policy=3', 'rel=0'];
      return frame(PLAYERS.youtube + id, query, 'height="100%"');
    }
    if (type === 'vimeo')
      return frame(PLAYERS.vimeo + id, ['autoplay=1', repeats && 'loop=1', 'title=0', 'byline=0', 'portrait=0']);
    if (type === 'facebook')
      return frame(
        PLAYERS.facebook,
        [`href=${id}`, 'show_text=0', 'width=100%25'],
        'height="200" scrolling="no" allowtransparency="true"',
      );
    return undefined;
  },

  /** For plug-ins. */
  embeddVideoYT(id: string, height: number): string {
    return frame(PLAYERS.youtube + encodeURIComponent(id), ['autoplay=1'], `height="${Number(height)}"`);
  },

  /** For plug-ins. */
  embeddInline(address: string, options?: Options): string {
    const { poster, videoType = 'video/mp4' } = options || {};
    const picture = poster ? `poster="${escapeHtml(safeUrl(poster))}"` : '';
    // Without a start time phones show an empty box in place of the first picture.
    return player('video', `playsinline ${picture}`, `${address}#t=0.1`, videoType, options || {});
  },

  /** For plug-ins. */
  embededAudio(address: string, options?: Options): string {
    const { preload, disable_download, audio_type = 'audio/mpeg' } = options || {};
    const extras = `${preload ? 'preload="auto"' : ''} ${disable_download ? 'controlslist="nodownload"' : ''}`;
    return player('audio', extras, address, audio_type, options || {});
  },
};

function frame(address: string, query: (string | false)[], attributes = ''): string {
  const source = escapeHtml(`${address}?${query.filter(Boolean).join('&')}`);
  return `<iframe src="${source}" width="100%" ${attributes} frameborder="0" allow="autoplay; fullscreen" allowfullscreen></iframe>`;
}

function player(tag: string, extras: string, address: string, type: string, options: Record<string, any>): string {
  const switches = ['autoplay', 'muted', 'loop', 'controls'].filter((name) => options[name]).join(' ');
  // Callers may hand the width over as a whole attribute.
  const width = String(options.width || '').replace(/^\s*width\s*=\s*|["']/g, '');
  const size = width ? `width="${escapeHtml(width)}"` : 'style="width:100%"';
  const source = `<source src="${escapeHtml(safeUrl(address))}" type="${escapeHtml(type)}">`;
  return `<${tag} ${size} ${switches} ${extras}>${source}Your browser does not support the ${tag} tag.</${tag}>`;
}
