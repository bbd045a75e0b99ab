import { fileNames } from '../../../library/identity/file-names';
import { modal } from '../../../library/ui/modal';
import type { Unset } from '../../../pure/nothing';
import { upload } from './upload';

/** What can be done with stored files. */
export const files = {
  upload,

  /** Saves the file on the device under that name. */
  download(address: string, name: string): void {
    fetch(address)
      .then((response) => (response.ok ? response.blob() : Promise.reject(response.status)))
      .then((content) => save(content, name))
      .catch((error) => vrel.log('The file was not downloaded:', error));
  },

  delete(address: string, onOk?: (() => void) | Unset, onFail?: (() => void) | Unset): void {
    const place = fileNames.getRefFromLink(address);
    loader.start();
    vrel.firebase
      .storage()
      .child(place)
      .delete()
      .then(
        () => {
          loader.stop();
          if (onOk) onOk();
        },
        () => {
          loader.stop();
          if (onFail) onFail();
          else modal.templates.unknown_error();
        },
      );
  },
};

function save(content: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(content);
  link.download = name;
  link.hidden = true;
  document.body.append(link);
  link.click();
  link.remove();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}
