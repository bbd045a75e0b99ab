import app from '../../library/texts/app/de.json';
import library from '../../library/texts/library/de.json';
import own from '../../library/texts/own.json';
import { inLanguage } from '../../pure/in-language';

export const texts = { ...app, ...library };
export const ownTexts = inLanguage(own, 'de');
