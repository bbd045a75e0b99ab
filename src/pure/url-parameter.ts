import { isOn } from './flag';
import { own } from './own';

/**
 * The value of an address parameter, true when it stands there without a value, undefined when it is missing.
 * A view that was opened with parameters puts them into `$PARAMETERS`, where they win.
 */
export function getUrlParameter(name: string): any {
  const given = own(globalThis.$PARAMETERS, name);
  if (given) return given;
  const value = new URLSearchParams(location.search).get(name);
  return value === null ? undefined : value || true;
}

/** The text of a parameter: the empty one when it is missing or has no value. */
export function textParameter(name: string): string {
  const value = getUrlParameter(name);
  return value === undefined || value === true ? '' : String(value);
}

/** A switch of the address is on when it stands there without a value, or with 1. */
export const isAsked = (name: string): boolean => isOn(getUrlParameter(name));

export const isPresent = (name: string): boolean => getUrlParameter(name) !== undefined;
