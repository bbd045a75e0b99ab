import { parseJson } from '../../../pure/json';
import { hasPicture } from '../../../pure/rows/row';
import type { Id } from '../../../types/content';
import { firebase } from '../../identity/firebase';
import { wordsOn } from '../../ui/tokens';
import { cacheImage } from '../cache-image';
import { requiresAuth } from './visibility';

/** What the bindings of every element may call. Templates of plug-ins do too. */
export const methods = {
  getPicture(id: unknown, asStyle = false): string {
    const address = cacheImage(picture.get(id)) ?? '';
    return asStyle && address ? `url(${address.replace(/[\s"'()\\]/g, encoded)})` : address;
  },
  hasPicture,
  isSquare(display: unknown): boolean {
    return display === 'square' || display === 'match';
  },
  hasInfoText(id: unknown): boolean {
    return !!locale(id);
  },

  isBuyable(this: { id_menu: Id }): boolean {
    return vrel.rules.isArticleBuyable(this.id_menu);
  },
  /** For plug-ins. */
  isEditMode(): boolean {
    return false;
  },
  requiresAuth,
  isLoggedIn(): boolean {
    return firebase.auth.isRealUser();
  },

  /** The app's own icons take their colour from their background. */
  getBackgroundColor(options: unknown, key: string): string {
    const { icon, iconColor } = parseJson(options);
    return key === 'iconColor' && String(icon).includes('kesto-icon') ? iconColor : '';
  },
  /** The app's own colour for words, made readable on a button of which only the ground was chosen. */
  getWords(options: unknown, name: string): string | undefined {
    return wordsOn(parseJson(options).btnColor, name);
  },
  getButtonStyle(options: unknown): string | undefined {
    return parseJson(options).style;
  },
};

/** Characters that would end an address in a style. */
const encoded = (character: string): string => `%${character.charCodeAt(0).toString(16).padStart(2, '0')}`;
