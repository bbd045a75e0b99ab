export { qrcode } from './drawing';
export { followCode } from './follow-code';
export { getQrCode } from './pairing';
export { qrCode, scan } from './scanner';
