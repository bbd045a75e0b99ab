import { isUnset } from '../../../pure/nothing';
import { eachRegistered } from '../../../pure/registry';
import type { CustomColor } from '../../../types/registries';

type Settings = Record<string, any>;

/** Colours that plug-ins made settings of the app. */
export function writeCustomColours(settings: Settings): string[] {
  return eachRegistered('$KESTO_REGISTER_CUSTOM_COLOR', (entry) => rulesOf(entry, settings)).flat();
}

function rulesOf({ key, mobileSelectors, cssAttributes, important }: CustomColor, settings: Settings): string[] {
  const keys = [key].flat();
  const selectors = [mobileSelectors].flat().filter(Boolean).join(',');
  const attributes = [cssAttributes].flat().filter(Boolean);
  if (!selectors || !attributes.length) return [];
  const values = keys.map((name) => settings[name]);
  const declare = (attribute: string, value: unknown): string => {
    const [property, ...template] = attribute.split(':');
    const text = fill(template.join(':') || '{val}', [value, ...values]);
    return `${property}: ${text}${important === true ? '!important' : ''}`;
  };
  return values
    .filter((value) => !isUnset(value))
    .map((value) => `${selectors}{ ${attributes.map((item) => declare(item, value)).join(';')} }`);
}

/** `{val}` is the setting that the rule is written for, `{val0}` and `{val1}` are those of the first and second key. */
function fill(template: string, [value, first, second]: unknown[]): string {
  const texts: Record<string, unknown> = { '{val}': value, '{val0}': first, '{val1}': second };
  return template.replace(/\{val[01]?\}/g, (name) => String(texts[name] ?? name));
}
