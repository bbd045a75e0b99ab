import { localizations } from './localizations';
import ownTexts from './own.json';

export const modules = { localizations, ownTexts };
