import { filetransfer } from './filetransfer';

export const modules = { filetransfer };
