import { localizations } from './localizations';

export const modules = { localizations };
