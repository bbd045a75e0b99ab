import { isRecord } from '../../../pure/deep-merge';
import { parseJson } from '../../../pure/json';
import { CLOSED_VALUES } from '../../core/closed-value';
import { parseTexts } from '../../core/get-text';
import { safeMarkup } from '../../core/safe-markup';
import { closedDesign } from './design';
import { isKnownMember, isRunningApp } from './standing';

/**
 * Views and settings of every app come in here. A script in this page reaches the passwords and tokens that the page
 * keeps, so those of other apps lose all that could run, save for the code blocks of a group's members. Strangers also
 * lose what could style more than their own content.
 */
export function admit<Data>(uid: string, data: Data, isMember = isKnownMember(uid)): Data {
  return isRunningApp(uid) ? data : disarm(data, isMember);
}

/** Any text may end up as markup, also in a plug-in's template: none is left out. */
function disarm(value: any, isMember: boolean): any {
  if (typeof value === 'string') return disarmText(value, isMember);
  if (Array.isArray(value)) return value.map((item) => disarm(item, isMember));
  if (!isRecord(value)) return value;
  const members = Object.entries(value).filter(([name]) => !name.includes('<') && name !== CLOSED_VALUES);
  return Object.fromEntries(members.map(([name, member]) => [name, disarmMember(name, member, isMember)]));
}

function disarmMember(name: string, value: unknown, isMember: boolean): unknown {
  // A code block stands in these options: as markup, or as the address of a script.
  if (name === 'otherOpts' && isMember) return value;
  if (name === 'otherOpts' && parseJson(value).type === 'src') return '{}';
  // The block writes the id of its article into the markup.
  if (name === 'id_menu' && !/^[\w-]+$/.test(String(value))) return 0;
  const disarmed = disarm(value, isMember);
  if (isMember) return disarmed;
  if (name === 'global_settings' && isRecord(disarmed)) return { ...disarmed, [CLOSED_VALUES]: 1 };
  return name === 'design' || name === 'designs' ? closedDesign(disarmed) : disarmed;
}

function disarmText(text: string, isMember: boolean): string {
  const record = recordIn(text);
  // Should the JSON itself be drawn, it holds no tag.
  if (record) return JSON.stringify(disarm(record, isMember)).replace(/</g, '\\u003c');
  if (!text.includes('<')) return text;
  const safe = safeMarkup(text, isMember ? 'document' : 'part');
  // What is left may be JSON now, whose escapes hide markup.
  return recordIn(safe) ? '' : safe;
}

/** What readers of JSON would find in the text. Some of them take its backslashes out first. */
function recordIn(text: string): object | undefined {
  if (!/^[\s\\]*[[{]/.test(text)) return undefined;
  return parseTexts(text);
}
