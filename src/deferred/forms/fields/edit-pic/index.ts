import { openEditor } from '../../../pickers/picture-editor';
import type { PictureEditor } from '../../../pickers/picture-editor/editor';
import type { Form } from '../../form';
import { optionsOf } from '../../options';
import { forgetUpload, markUploaded, missingPicture, storeFirst, uploadedAddress } from '../../saving/uploads';

/** A stored picture in the editor. It is saved as a new file, whether it was changed or not. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const stored: string = form.helpers.getVal() || '';
  const editor = openEditor(stored, {
    cropWidth: option('crop_width'),
    cropHeight: option('crop_height'),
    onChange() {
      forgetUpload(editor.element);
      form.helpers.changed(editor.element);
    },
  });
  return editor.element.data({ editor, stored });
}

export function collect(form: Form): string {
  if (form.easyCollectActive) return '';
  const root = form.form_collect.current.find('.image-editor');
  const editor: PictureEditor = root.data('editor');
  const result = (done: (picture: string) => void): void =>
    editor.behindRing(() => {
      const picture = editor.getResult();
      // Without a result the stored picture stays; but work that is lost must not look saved.
      if (!picture && !editor.isEdited) {
        forgetUpload(root);
        markUploaded(root, root.data('stored'));
      }
      done(picture);
    });
  if (editor.canvas) storeFirst(form, missingPicture(root, result));
  return uploadedAddress(root) ?? root.data('stored');
}
