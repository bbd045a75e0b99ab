import { downloadTaps } from '../../../library/content/articles/download';
import { DOCUMENT_VIEWER, pageAddresses } from '../../../pure/deployment';
import { imgZoom } from '../picture';

/** Addresses of files come from the devices of customers: whatever else they hold would run in the name of the app. */
export const canOpen = (address: string): boolean => /^(https?:|blob:|data:image\/|\/)/i.test(address);

/** Shows a stored file in the way that suits it and the device. */
export function openFile(address: string): void {
  if (/\.(xls|doc)/i.test(address)) openInViewer(address);
  else if (isDeviceApp && platform === 'ANDROID' && address.includes('.pdf')) downloadTaps.androidOpenFile(address);
  else if (address.startsWith('data:')) imgZoom(address);
  else if (address.startsWith('blob:')) window.open(address, '_blank', 'noopener');
  else external(address);
}

/** The online viewer also shows what browsers can only download. */
export function openInViewer(address: string): void {
  const viewer = pageAddresses().documentViewer ?? DOCUMENT_VIEWER;
  const page = `${viewer}?url=${enc(address)}`;
  if (isDeviceApp) external(page);
  else window.open(page, '_blank', 'location=no,hardwareback=yes,noopener');
}
