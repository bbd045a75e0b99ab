import { appLifecycle } from './app';

export const modules = { app: appLifecycle };
