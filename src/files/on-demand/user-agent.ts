import { UAParser } from 'ua-parser-js';

/** All that a browser tells of itself and of the device that it runs on. */
export const readAgent = (userAgent: string): object => new UAParser(userAgent).getResult();

/** Who made the device that a browser runs on, and what it is called. Most computers tell neither. */
export function deviceOf(userAgent: string): { vendor?: string; model?: string } {
  return new UAParser(userAgent).getDevice();
}
