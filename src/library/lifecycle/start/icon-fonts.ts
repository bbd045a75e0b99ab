import { css } from '../../core/style-tags';

/** Icon fonts that the app package ships, by the family names of the style sheets. */
const FONTS = { Ionicons: 'ionicons', FontAwesome: 'fontawesome-webfont' };

/** The main style sheet comes from the device's file store, where its own font addresses lead nowhere. */
export function writeIconFonts(): void {
  if (!isDeviceApp) return;
  for (const [index, [family, file]] of Object.entries(FONTS).entries())
    css.new(
      `@font-face { font-family: "${family}"; src: url("style/custom2/${file}.woff") format("woff"); }`,
      `icon-font-${index}`,
    );
}
