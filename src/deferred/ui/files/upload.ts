import type firebase from 'firebase/compat/app';
import { storedName } from '../../../library/identity/file-names';
import { hashCode } from '../../../pure/hash-code';
import { isUnset, type Unset } from '../../../pure/nothing';
import { MARK } from './parked';
import { type Transfer, watchTransfer } from './watch-transfer';

type Task = firebase.storage.UploadTask;

export interface NewFile {
  file: string | Blob;
  type?: 'data_url' | 'string' | 'file' | Unset;
  folder?: string | Unset;
  extension?: string | Unset;
  name?: unknown;
  onSuccess(address: string): void;
  onError?: (() => void) | Unset;
  onProgress?: ((percent: number) => void) | Unset;
  noLoader?: boolean;
  /** A device without a connection keeps the file for later: then JSON text that names it stands in for the address. */
  offline?: unknown;
}

/** Stores a file and hands over its address. */
export function upload(given: NewFile): void {
  const { file, onSuccess, onError, onProgress } = given;
  const [kind, place, ending] = [given.type || 'data_url', given.folder || 'images', given.extension || '.jpg'];
  const id = storedName(file, given.name);
  const transfer: Transfer = { percent: 0, isOver: false };
  const worksOffline = !isUnset(given.offline) && kind !== 'string';
  let task: Task | undefined;
  let isKept = false;

  let isLoading = given.noLoader !== true;
  const stopLoader = (): void => {
    if (isLoading) loader.stop();
    isLoading = false;
  };

  const fail = (): void => {
    if (transfer.isOver) return;
    transfer.isOver = true;
    if (worksOffline && kesto_is_offline()) keepForLater();
    else giveUp();
  };
  const giveUp = (): void => {
    stopLoader();
    if (onError) onError();
  };
  const keepForLater = (): void => {
    isKept = true;
    task?.cancel(); // or the file could arrive twice
    const requestId = hashCode(id);
    const record = { upload: { file, type: kind, fb_folder: place, file_extension: ending } };
    const kept = (): void => {
      stopLoader();
      onSuccess(JSON.stringify({ [MARK]: requestId }));
    };
    kesto_handle_offline(requestId, record, kept, giveUp);
  };
  /** Also after a failure: a transfer that got stuck may go on by itself. */
  const succeed = (address: string): void => {
    if (isKept) return;
    transfer.isOver = true;
    stopLoader();
    onSuccess(address);
  };

  if (isLoading) loader.start();
  watchTransfer(transfer, worksOffline, fail);
  if (kesto_is_offline()) {
    fail();
    return;
  }
  try {
    task = start(`${place}/${id}${ending}`, file, kind);
  } catch (error) {
    console.warn('The upload did not start.', error);
    fail();
    return;
  }
  const { ref } = task.snapshot;
  task.on(
    'state_changed',
    ({ bytesTransferred, totalBytes }) => {
      transfer.percent = format.round((bytesTransferred / totalBytes) * 100, 2);
      if (onProgress) onProgress(transfer.percent);
    },
    fail,
    () => void ref.getDownloadURL().then(succeed, fail),
  );
}

function start(path: string, file: any, type: string): Task {
  const target = vrel.firebase.storage().child(path);
  if (type === 'data_url')
    return target.putString(file, 'data_url', { cacheControl: 'public, max-age=604800, s-maxage=604800' });
  if (type === 'string') return target.putString(file);
  if (type === 'file') return target.put(file);
  throw new Error(`No such type: ${type}`);
}
