import { isOn } from '../pure/flag';
import { duration } from './time/duration';

/** Numbers as the app shows and sends them. They may come as text: what stands behind the number is left out. */
export const format = {
  /** Two decimals, on request with the thousands apart. */
  price(value: any, thousands: unknown = false): string {
    const price = (Math.round(Number.parseFloat(value) * 100) / 100).toFixed(2);
    if (!isOn(thousands)) return price;
    return price.replace(/\B(?=(\d{3})+\.)/g, languages.activeLang === 'en' ? ',' : "'");
  },

  /** Text with so many decimals; what is no number comes back as it is. */
  financial(value: any, decimals: number): any {
    if (Number.isNaN(Number.parseFloat(value))) return value;
    return roundText(value, decimals).toFixed(decimals);
  },

  round(value: any, decimals: number): number {
    return roundText(Number.parseFloat(value), decimals);
  },

  /** Cash ends in five cents: whatever lies between two such amounts becomes the higher one. For plug-ins. */
  toFiveCentsUp(value: any): string {
    const cents = movePoint(format.round(value, 2), 2);
    return (Math.ceil(cents / 5) / 20).toFixed(2);
  },

  /** A name that cloud storage takes. */
  clean_string(text: string): string {
    return text.replace(/[^a-z0-9_]/gi, '');
  },

  /** For plug-ins. */
  roundUp(value: any): number {
    return Math.ceil(value);
  },
  /** For plug-ins. */
  roundDown(value: any): number {
    return Math.floor(value);
  },

  parseFloatArray<T extends any[] | Record<string, any>>(list: T): T {
    for (const key of Object.keys(list)) (list as Record<string, any>)[key] = Number.parseFloat((list as any)[key]);
    return list;
  },

  duration(seconds: number): string {
    return duration.convert.toClock(seconds, true);
  },
};

/** Exact where `price` is not: 1.005 becomes 1.01. */
const roundText = (value: any, decimals: number): number =>
  movePoint(Math.round(movePoint(value, decimals)), -decimals);

/** Moves the decimal point in the number's text, since a multiplication would bring in small errors. */
function movePoint(value: any, places: number): number {
  const [digits, exponent = 0] = String(value).split('e');
  return Number(`${digits}e${Number(exponent) + Number(places)}`);
}
