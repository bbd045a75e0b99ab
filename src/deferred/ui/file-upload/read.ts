import { cropper } from '../../../library/core/cropper';

/** Larger files, and those of larger choices, are not read for their tile. */
const MAX_SIZE = 20_000_000;
const MAX_FILES = 10;

/** A file as a data address: nothing when there was no need to read it, `null` when that is impossible. */
type Content = string | undefined | null;

/** Reads the chosen files of an input. */
export function readFiles(input: JQuery, files: File[], onText?: ((text: string) => void) | null): Promise<Content[]> {
  const read = async (file: File, index: number): Promise<Content> => {
    if (files.length > MAX_FILES || file.size > MAX_SIZE) return undefined;
    const content = await new Promise<Content>((done) => {
      cropper.readInput(input, done, index, () => done(null));
    });
    if (content && onText) onText(await file.text());
    return content;
  };
  return Promise.all(files.map(read));
}
