import type { OfflineUpload } from '../../types/request';

const keyOf = (requestId: string): string => `upload-${requestId}`;

/** Keeps a file on the device until it can be uploaded. */
export function parkUpload(requestId: string, record: OfflineUpload, parked: () => void, failed: () => void): void {
  const { upload } = record;
  const key = keyOf(requestId);
  const store = (dataString: string): void => {
    Object.assign(upload, { dataString, isDownloadedToLocalDevice: false });
    vrel.forage.set(key, record, (isKept) => (isKept ? parked() : failed()));
  };
  if (upload.type === 'data_url') store(String(upload.file));
  if (upload.type === 'file') {
    const reader = new FileReader();
    reader.onload = () => store(String(reader.result));
    reader.onerror = failed;
    reader.readAsDataURL(upload.file);
  }
}

/** Reads a parked file back, and shows it in the image when one is given. */
export function kesto_get_offline_upload(requestId: string, image?: any, callback?: (record: any) => void): void {
  vrel.forage.get(keyOf(requestId), (record) => {
    if (image) vrel.try(() => $(image).attr('src', record.upload.dataString));
    if (callback) vrel.try(() => callback(record ?? undefined));
  });
}
