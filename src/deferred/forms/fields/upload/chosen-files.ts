import type { Unset } from '../../../../pure/nothing';
import { keptFiles } from '../../../ui/file-upload/choice';
import { isParked } from '../../../ui/files/parked';
import type { Form } from '../../form';
import { noteOriginal, type Upload } from '../../saving/uploads';

/** For each input. A file keeps its address when its neighbour fails or is removed. */
const arrived = new WeakMap<HTMLInputElement, Map<File, string>>();

/** In the order in which the files were chosen, whichever arrived first. */
export const addressesOf = (input: HTMLInputElement): string[] =>
  keptFiles(input).flatMap(({ file }) => arrived.get(input)?.get(file) ?? []);

/** The uploads that an input still needs. Each shows on its tile how it goes. */
export function missingFiles(form: Form, input: HTMLInputElement, originalColumn: string | Unset): Upload[] {
  const addresses = arrived.get(input) ?? new Map<File, string>();
  arrived.set(input, addresses);
  writeMarks(input);
  // One that was kept on the device follows when the line is back: the servers take no other address than its real one.
  const isLate = (file: File): boolean => !kesto_is_offline() && isParked(addresses.get(file));
  const missing = keptFiles(input).filter(({ file }) => !addresses.has(file) || isLate(file));
  return missing.map(({ file, preview }) => ({
    source: file,
    content: file,
    folder: input.dataset.vrelFolder,
    onProgress(percent) {
      const shown = `${Math.floor(percent || 0)}%`;
      preview.attr('data-upload', 'running').find('.vrel-upload-icon').attr('data-progress', shown);
      preview[0]?.style.setProperty('--progress', shown);
    },
    onFailure: () => void preview.attr('data-upload', 'failed'),
    stored(address) {
      addresses.set(file, address);
      preview.removeAttr('data-upload');
      writeMarks(input);
      noteOriginal(form, input, originalColumn, address);
    },
  }));
}

/** Plug-ins read the state of an input here. */
function writeMarks(input: HTMLInputElement): void {
  const addresses = addressesOf(input);
  $(input).attr({
    'data-files-length': keptFiles(input).length,
    'data-uploaded': addresses.length,
    'data-download-urls': addresses.length ? JSON.stringify(addresses) : null,
  });
}
