import { login } from '../login/session';

Object.assign(window, { login });
