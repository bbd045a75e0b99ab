import { modal } from '../../../library/ui/modal';
import type { Unset } from '../../../pure/nothing';
import { blockOf, findBlockNear, type Place } from '../blocks';
import type { Form } from '../form';
import { markWrong } from './errors';
import { endSave, isRefused } from './save';

/** Something that a field must have stored before it can tell its value. */
export interface Upload {
  /** What it is known by from one press to the next: the chosen file, or the element that shows the picture. */
  source: File | Element;
  /** A chosen file, a picture as a data address, or the way to get one. An empty picture fails. */
  content: File | string | ((done: (picture: string) => void) => void);
  folder?: string | Unset;
  /** Of a picture; a file brings its own. */
  name?: string;
  extension?: string;
  /** Also in a form that uploads nothing else. */
  isForced?: boolean;
  /** Notes the address where the next pass finds it. Runs once, and not after `forgetUpload`. */
  stored(address: string): void;
  onProgress?(percent: number): void;
  onFailure?(): void;
}

/** A source that is not stored yet. It outlasts a failure, since a transfer that got stuck may still arrive. */
interface Errand {
  isUnderWay: boolean;
  /** Of the newest save that needs it. */
  tell(hasFailed: boolean): void;
}

const errands = new WeakMap<Upload['source'], Errand>();

/**
 * For collectors, with what their field still lacks. If there is something, and this is the time for it, the uploads
 * start and the pass ends here; the collector is asked again when all are stored. Else it just returns.
 */
export function storeFirst(form: Form, missing: Upload[]): void {
  const { current: root, current_callback } = form.form_collect;
  const save = form.saving;
  root.data('holdsUnsent', missing.length > 0); // so it isn't called empty while another field is wrong
  if (!save || form.easyCollectActive || isRefused(form)) return;
  const open = new Set(missing.filter(({ isForced }) => isForced || form.onCollectUploadFiles));
  if (!open.size) return;

  for (const upload of [...open]) {
    send(form, upload, (hasFailed) => {
      if (form.saving !== save || !open.delete(upload)) return;
      if (hasFailed) {
        endSave(form);
        markWrong(form, blockOf(root) ?? root[0], [label('upload_error_title')]);
        modal.templates.upload_error('', upload.source instanceof File && upload.source.name);
      } else if (!open.size) form.steps.collect_data(form.container, 1, current_callback);
    });
  }
  throw new Error('Uploading');
}

/** What an earlier press has sent is waited for, not sent again. */
function send(form: Form, upload: Upload, tell: Errand['tell']): void {
  const { source, content, onProgress } = upload;
  const errand = errands.get(source) ?? { isUnderWay: false, tell };
  errands.set(source, errand);
  errand.tell = tell;
  if (errand.isUnderWay) return;
  errand.isUnderWay = true;

  const succeed = (address: string): void => {
    if (errands.get(source) === errand) {
      errands.delete(source);
      upload.stored(address);
    }
    errand.tell(false);
  };
  const fail = (): void => {
    errand.isUnderWay = false;
    if (errands.get(source) === errand) upload.onFailure?.();
    errand.tell(errands.get(source) === errand); // what has changed meanwhile is missed by nobody
  };
  const transfer = (data: File | string): void => {
    const [type, name, extension] = describe(data, upload);
    const [folder, offline] = [upload.folder || 'uploads', form.args.offlineCapability];
    // A plug-in may store files elsewhere, and put its own `files` in place of ours.
    if (data)
      vrel.firebase.files().upload(data, type, succeed, folder, extension, name, fail, onProgress, true, null, offline);
    else fail();
  };
  try {
    if (typeof content === 'function') content(transfer);
    else transfer(content);
  } catch (error) {
    console.warn('There is nothing to upload.', error);
    fail();
  }
}

function describe(data: File | string, { name, extension }: Upload): ['file' | 'data_url', string, string?] {
  if (data instanceof Blob) return ['file', format.clean_string(data.name), `.${data.name.split('.').pop()}`];
  return ['data_url', name ?? label('thumbnail'), extension];
}

/** The upload of a picture whose address is noted on the element that shows it; none when it stands there. */
export function missingPicture(holder: JQuery, content: Upload['content'], folder?: string | Unset): Upload[] {
  if (holder.attr('data-uploaded') === '1') return [];
  return [{ source: holder[0], content, folder, stored: (address) => markUploaded(holder, address) }];
}

export function markUploaded(holder: JQuery, address: string): void {
  holder.attr({ 'data-uploaded': 1, 'data-download-urls': address });
}

export const uploadedAddress = (holder: JQuery): string | undefined => holder.attr('data-download-urls');

/** The picture has changed: neither what is stored counts any more, nor what is still on its way. */
export function forgetUpload(holder: JQuery): void {
  holder.removeAttr('data-uploaded data-download-urls');
  errands.delete(holder[0]);
}

/** For `croppie_upload_original_file`: another column of the form keeps the address of the file as it was chosen. */
export function noteOriginal(form: Form, field: Place, key: string | Unset, address: string): void {
  const here = blockOf(field);
  const block = here && key && findBlockNear(form, here, key);
  if (block) $(block).find('input:not([type="file"])').attr('value', address).val(address);
}
