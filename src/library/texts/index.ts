import { awaitWords, localizations, ownTexts } from './localizations';

export const modules = { localizations, ownTexts, awaitWords };
