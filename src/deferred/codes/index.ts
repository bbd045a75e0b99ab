export { qrcode } from './drawing';
export { followCode } from './follow-code';
export { getQrCode, readQrCode } from './pairing';
export { qrCode, scan } from './scanner';
