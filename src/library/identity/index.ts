import { firebase } from './firebase';

export const modules = { firebase };
