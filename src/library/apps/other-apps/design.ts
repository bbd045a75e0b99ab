import { isRecord } from '../../../pure/deep-merge';
import { parseJson } from '../../../pure/json';
import { isClosedValue } from '../../core/closed-value';

/** Names become selectors. A state may stand in front of one. */
const NAME = /^(\{\s*"state"\s*:\s*"[\w-]+"\s*\})?[^"'`\\/()[\]{}<,;@&~+]*$/;
/** Its value is free text. */
const DECLARATIONS = /:css(:|$)/;

/** A stranger's design without what could style more than the stranger's own elements. */
export function closedDesign(given: unknown): unknown {
  const design = typeof given === 'string' && /^\s*[[{]/.test(given) ? parseJson(given) : given;
  if (Array.isArray(design)) return design.map(closedDesign);
  if (!isRecord(design)) return typeof design === 'string' && !isClosedValue(design) ? '' : design;
  const members = Object.entries(design).filter(([name]) => NAME.test(name) && !DECLARATIONS.test(name));
  return Object.fromEntries(members.map(([name, member]) => [name, closedDesign(member)]));
}
