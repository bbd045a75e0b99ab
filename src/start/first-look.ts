import { colourTokens, wearTokens } from '../library/ui/tokens';
import { pageAddresses } from '../pure/deployment';
import { addFontSheet } from '../pure/font-sheet';
import { parseJson } from '../pure/json';
import { lastLook } from '../pure/last-look';

/** Dresses the page as the last visit left it, unless a link leads to the view of another app. */
export function wearLastLook(linkedUid?: string): void {
  const { uid, tokens, font } = lastLook.get();
  if (!tokens || (linkedUid && linkedUid !== uid)) return;
  wearTokens(tokens);
  if (font) fetchFont(font);
}

/** At a first visit the settings are what tells first how the business looks. */
export function wearSettings({ global_settings: settings = {} }: Record<string, any>): void {
  if (document.getElementById('user-styles')) return; // the app has coloured itself meanwhile
  wearTokens(colourTokens(settings));
  const { family } = parseJson(settings.mobile_font);
  if (family) fetchFont(String(family));
}

/** The first screen should not change its letters. Their file comes behind the library, with which it would share the line. */
function fetchFont(family: string): void {
  const { scheme, registerDomain } = pageAddresses();
  addFontSheet(`${scheme}//${registerDomain}/`, family, 'global-settings-mobile-font');
  document.addEventListener('DOMContentLoaded', () => document.fonts.load(`1em ${JSON.stringify(family)}`));
}
