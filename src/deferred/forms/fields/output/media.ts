import { asButton } from '../../../../library/ui/elements/as-button';
import { btn } from '../../../../library/ui/elements/button';
import { div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { img, imgBlock } from '../../../../library/ui/elements/img';
import { part } from '../../../../library/ui/elements/part';
import { icons } from '../../../../library/ui/icons/icons';
import { notice } from '../../../../library/ui/modal/templates/errors';
import { own } from '../../../../pure/own';
import { openInViewer } from '../../../ui/files/open';
import type { Form } from '../../form';

/** A picture, a video or a document of the app, by the id in the column's `value`. */

export const image = ({ current }: Form): JQuery => pictureAt(current.static_picture || picture.get(current.value));

/** Only the poster until somebody asks for the player, which comes from another's servers. */
export function video({ current }: Form): JQuery {
  const row: Record<string, string> = own(videos, current.value) ?? {};
  const saved = vrel.helpers.video.getParamsFromSaved(row.params);
  const id = row.videoid || saved.id;
  const player = id && vrel.helpers.video.embeddVideo(id, row.videotype || saved.type || '');
  if (!player) return div('vrel-form-note', label('video_unavailable'));

  // The businesses' designs for articles know these names.
  const mark = part('i', 'video_play_icon', { class: 'ion-play' });
  const overlay = part('div', 'video_overlay', '', part('div', 'video_play_icon_container', '', mark));
  const poster = imgBlock(row.src || row.pic_src || '', { 'data-designer': 'pic' }).append(overlay);
  asButton(poster).attr('aria-label', label('video_play'));
  const field = div('kesto-element-articles vrel-form-video', poster, { 'data-designer-group': 'video' });
  return field.one(
    'click',
    () => void field.html(player).children().attr('title', label('video_play')).trigger('focus'),
  );
}

export function document({ current: { value: id } }: Form): JQuery {
  const open = (): void => {
    const address = picture.getDoc(id);
    if (address) openInViewer(address);
    else notice(label('sorry'), label('sorry_download_unav'));
  };
  const button = btn('button-no-bg underline fw-600', [label('open'), icon(icons.open)], open);
  return div('vrel-form-document', [pictureAt(picture.get(id)), button]);
}

const pictureAt = (address = ''): JQuery => img(address, '', '100%').addClass('vrel-form-output-picture');
