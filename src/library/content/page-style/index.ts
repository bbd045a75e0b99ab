import { declarationsOf, propertyOf } from '../../../pure/style-text';
import { loadFont } from './font';
import { setMetaThemeColor } from './theme-colour';

/** What concerns the look of the whole page, and the texts of inline styles. */
export const pageStyle = {
  /** True takes the blur away. */
  blur(isClear: boolean): void {
    $('body > div.body, body > div#kesto-header').toggleClass('blur', isClear !== true);
  },

  scroll(isAllowed: boolean): void {
    if (typeof isAllowed === 'boolean') document.body.classList.toggle('stop-scrolling', !isAllowed);
  },

  font: loadFont,

  zoom(element: JQuery, factor: number | string): void {
    for (const prefix of ['-moz-', '-o-', '-webkit-', '-ms-'])
      for (const { style } of element.get()) {
        style.setProperty(`${prefix}transform`, `scale(${factor})`);
        style.setProperty(`${prefix}transform-origin`, '0 0');
      }
  },

  /** Has all declarations win over style sheets. */
  important(style: string): string {
    const important = (declaration: string): string => {
      const colon = declaration.indexOf(':');
      if (colon < 0) return declaration;
      const value = declaration.slice(colon + 1).replace(/!important/g, '');
      return `${declaration.slice(0, colon)}:${value}!important`;
    };
    return declarationsOf(style).map(important).join(';');
  },

  /** Takes away the declaration that counts: the last one of the property. For plug-ins. */
  removeStyleAttribute(style: string, property: string): string {
    const declarations = declarationsOf(style);
    const last = declarations.map(propertyOf).lastIndexOf(property);
    return declarations.filter((_declaration, index) => index !== last).join(';');
  },

  /** For plug-ins. */
  hasStyleAttribute(style: string, property: string): boolean {
    return declarationsOf(style).some((declaration) => propertyOf(declaration) === property);
  },

  setMetaThemeColor,
};
