import { firebase } from './firebase';
import { readQrCode } from './pairing';
import { getCreditCards } from './saved-cards';
import { tokenizer } from './tokenizer';

export const modules = { firebase, tokenizer, payment: { getCreditCards } };

export const plugins = { connectToMobileAppWithQrCode: { readQrCode } };
