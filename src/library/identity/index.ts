import { firebase } from './firebase';
import { readQrCode } from './pairing';
import { getCreditCards } from './saved-cards';

export const modules = { firebase, payment: { getCreditCards } };

export const plugins = { connectToMobileAppWithQrCode: { readQrCode } };
