/** Larger files, and those of larger choices, are not read for their tile. */
const MAX_SIZE = 20_000_000;
const MAX_FILES = 10;

/** The tiles of chosen files, in the order of the files. */
export function makePreviews(input: JQuery, files: File[], onText?: ((text: string) => void) | null) {
  return Promise.all(
    files.map(async (file, index) => {
      const isRead = files.length <= MAX_FILES && file.size <= MAX_SIZE;
      const address = isRead ? await read(input, index) : '';
      if (address && onText) file.text().then(onText, () => {});
      return vrel.firebase.helpers.getFileInformation(file.name, false, true, true, address);
    }),
  );
}

/** Resolves with nothing when the file can't be read, as when it was deleted in the meantime. */
const read = (input: JQuery, index: number): Promise<string> =>
  new Promise((done) => vrel.cropper.readInput(input, done, index, () => done('')));
