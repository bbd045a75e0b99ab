import { UAParser } from 'ua-parser-js';

/** Who made the device that a browser runs on, and what it is called. Most computers tell neither. */
export function deviceOf(userAgent: string): { vendor?: string; model?: string } {
  return new UAParser(userAgent).getDevice();
}
