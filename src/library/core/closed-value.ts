/**
 * Stands among settings that come from a stranger. The colour sheet then takes from them only single values, where the
 * app's own may add rules and declarations.
 */
export const CLOSED_VALUES = '__CLOSED_VALUES__';

/** Whether a style sheet goes on as it was behind this value: it ends no declaration, and leaves no bracket, quote or comment open. */
export function isClosedValue(text: string): boolean {
  const value = text.replace(/\s*(!\s*important)?[\s;]*$/i, '');
  const fits = (end = ''): boolean => CSS.supports('--any', value + end);
  // Browsers close by themselves what is still open at the end. What is closed takes no further bracket.
  return !value || (!/[{}]/.test(value) && fits() && !fits(')') && !fits(']'));
}
