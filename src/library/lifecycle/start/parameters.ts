import { getUrlParameter } from '../../../pure/url-parameter';

/** An address switch is on when it stands there without a value, or with 1. */
export function isOn(name: string): boolean {
  const value = getUrlParameter(name);
  return value === true || value === '1';
}

export const isPresent = (name: string): boolean => getUrlParameter(name) !== undefined;
