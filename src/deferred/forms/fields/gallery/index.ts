import { cache } from '../../../../library/content/cache/cache';
import { btn } from '../../../../library/ui/elements/button';
import { div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { img } from '../../../../library/ui/elements/img';
import { icons } from '../../../../library/ui/icons/icons';
import { escapeHtml } from '../../../../pure/escape-html';
import { own } from '../../../../pure/own';
import { isHook, runHook, tellHook } from '../../../expressions/hook-code';
import { element } from '../../element';
import type { Form } from '../../form';
import { optionsOf } from '../../options';

type Id = string | number;

const PICTURES = { icon: 'ion-image', open: 'open_gallery', clear: 'no_picture', fixed: 'picture_chosen_elsewhere' };
const OTHERS: Record<string, typeof PICTURES> = {
  docs: { icon: 'ion-folder', open: 'open_documents', clear: 'no_doc', fixed: 'doc_chosen_elsewhere' },
  videos: { icon: 'ion-play', open: 'open_gallery_video', clear: 'no_video', fixed: 'video_chosen_elsewhere' },
};

/** A picture, a document or a video of the app's gallery, by its id. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const kind = own(OTHERS, option('gallery')) ?? PICTURES;
  const { col } = form.current;
  const holder = div('pictureHolder');
  const field = div('vrel-form-gallery', holder);
  let id: Id = '';

  const show = (shown: Id): void => {
    id = shown;
    const address = id && form.envFunction('picture.get')?.(id);
    holder.empty().append(address ? img(address) : icon(kind.icon));
    field.toggleClass('is-empty', !id).children('input').remove();
    if (id) field.append(element('input', { type: 'hidden', name: col, value: id }));
  };
  const choose = (chosen?: Id): void => {
    show(chosen ?? '');
    tellHook(option('keyUp'), chosen === undefined ? {} : { id: chosen });
    form.helpers.changed(field);
  };
  show(form.helpers.getVal() || '');

  const { gallerio } = vrel;
  if (!gallerio) return field.append(div('vrel-form-gallery-note', label(kind.fixed)));

  const preselected = preselection(form, option('preselected_picture'));
  const open = (): void =>
    gallerio.show(option('gallery') || '', choose, {
      preselected_picture: id ? '' : preselected,
      hideOtherGalleries: kind !== PICTURES,
    });
  const button = (classes: string, iconClasses: string, key: string, onClick: () => void): JQuery =>
    btn(`${classes} button-small`, `${icon(iconClasses)} ${label(key)}`, onClick);
  const edit = (): void => editPicture(id, () => choose(id));
  holder.addClass('pointer').on('click', open);
  return field.append(
    div('vrel-form-gallery-buttons', [
      button('button-kestova form-gallery-button', kind.icon, kind.open, open),
      button('button-grey', icons.close, kind.clear, () => choose()),
      kind === PICTURES && button('button-white picture-editor', 'kesto-icon-paint-bucket', 'image_tool', edit),
    ]),
  );
}

function preselection(form: Form, given: any): Id {
  if (typeof given !== 'function' && !isHook(given)) return given || '';
  try {
    return runHook(given, { form, column: form.current }) || '';
  } catch (error) {
    console.warn(`The preselected picture of the column ${form.current.col} fails.`, error);
    return '';
  }
}

function editPicture(id: Id, saved: () => void): void {
  const name = own(localCache.pics, String(id)) ? cache.get('pics', 'pic_name', id) : '';
  const opened = ({ save_container, popup }: Form): void => {
    save_container.find('.prevent.main-preventer').remove();
    popup?.find('.vrel-modal-container').removeClass('p-10');
  };
  vrel.orm.new('pics_edit', true, id, escapeHtml(name || label('image_tool')), '', opened, saved, { width: 1024 });
}

export const collect = (form: Form): unknown => form.form_collect.current.find('input[type="hidden"]').val() ?? '';
