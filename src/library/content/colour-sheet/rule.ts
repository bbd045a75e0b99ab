import { isUnset } from '../../../pure/nothing';

/** A rule with those declarations that have a value, if there are any. Stored designs and plug-ins must not win over it. */
export function rule(selector: string, declarations: Record<string, unknown>): string[] {
  const chosen = Object.entries(declarations).filter(([, value]) => !isUnset(value));
  const written = chosen.map(([property, value]) => `${property}: ${value} !important;`);
  return written.length ? [`${selector} { ${written.join(' ')} }`] : [];
}

/** Two colours are stored as one text with a colon between them. */
export function gradientRule(selector: string, colours: unknown): string[] {
  if (isUnset(colours)) return [];
  const [from, ...to] = String(colours).split(':');
  const gradient = `linear-gradient(135deg, ${from}, ${to.join(':')})`;
  return [`${selector} { background: -webkit-${gradient}; background: ${gradient} !important; }`];
}
