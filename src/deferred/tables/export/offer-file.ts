import { div } from '../../../library/ui/elements/element';
import { modal } from '../../../library/ui/modal';
import type { Unset } from '../../../pure/nothing';
import { getFileInformation } from '../../ui/files/chip';
import { files } from '../../ui/files/store';

/** Stores a file that has been written, and shows its tile: that opens and saves it on every kind of device. */
export function offerFile(content: string | Blob, name: string, ending: string, done?: (() => void) | Unset): void {
  const notice = { cancel_btn_text: label('close'), no_fullscreen: true };
  const show = (address: string): void => {
    const file = div('block w-100 fleft', getFileInformation(address));
    // First, since what the caller does next may close all dialogs.
    if (done) done();
    modal.new(label('qable_export_done'), file, true, [], null, notice);
  };
  const failed = (): void =>
    void modal.new(label('upload_error_title'), label('qable_export_failed'), true, [], null, notice);
  files.upload(content, typeof content === 'string' ? 'string' : 'file', show, '', ending, name, failed);
}
