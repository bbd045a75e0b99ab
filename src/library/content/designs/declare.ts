import { cacheImage } from '../cache-image';
import { pageStyle } from '../page-style';
import { fontNames, fontRecord } from '../page-style/font';
import { writer } from './writer';

/** A property with what designs add to it: some must win over the app's own style, some older web views know by another name. */
export function declare(property: string, value: unknown): string[] {
  const important = writer.designImportants.includes(property) ? ' !important' : '';
  const prefixed = writer.webkitAttributes.includes(property) ? [`-webkit-${property}: ${value}`] : [];
  return [`${property}: ${value}${important}`, ...prefixed];
}

/** The value as style sheets write it. Its font is loaded, its picture comes from the device if it can. */
export function usable(property: string, value: unknown): unknown {
  if (property === 'font-family') {
    pageStyle.font(value);
    return fontNames(fontRecord(value)?.family ?? value);
  }
  return property === 'background-image' ? cacheImage(value) : value;
}
