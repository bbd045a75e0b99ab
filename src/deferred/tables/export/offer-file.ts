import { div } from '../../../library/ui/elements/element';
import { notice } from '../../../library/ui/modal/templates/errors';
import type { Unset } from '../../../pure/nothing';
import { getFileInformation } from '../../ui/files/chip';
import { files } from '../../ui/files/store';

/** Stores a file that has been written, and shows its tile: that opens and saves it on every kind of device. */
export function offerFile(content: string | Blob, name: string, ending: string, done?: (() => void) | Unset): void {
  const onSuccess = (address: string): void => {
    const file = div('block w-100 fleft', getFileInformation(address));
    // First, since what the caller does next may close all dialogs.
    if (done) done();
    notice(label('qable_export_done'), file);
  };
  const onError = (): void => void notice(label('upload_error_title'), label('qable_export_failed'));
  const type = typeof content === 'string' ? 'string' : 'file';
  files.upload({ file: content, type, extension: ending, name, onSuccess, onError });
}
