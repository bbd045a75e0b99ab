import { hashCode } from '../../../pure/hash-code';
import { storage } from '../../core/storage';

const KEY = 'lastLogin';

/** Notes with which code, or which names, somebody has logged in. The servers may call them otherwise. */
export const noteLogin = (...way: string[]): void => storage.set(KEY, markOf(way));

/** A session of an older build has no note, and may be any login's. */
export const isLastLogin = (...way: string[]): boolean => ['', markOf(way)].includes(storage.get(KEY));

const markOf = (way: string[]): string => hashCode(way.join('\n').toLowerCase());
