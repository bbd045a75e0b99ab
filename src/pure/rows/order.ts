import type { Comment, OrderRow } from '../../types/orders';
import { parseJson } from '../json';
import { hasOwn } from '../own';
import { sameId } from '../same-id';
import { getStatus } from './order-status';

type Order = Partial<OrderRow>;
type WithStatus = { order_status?: string | null };

const BY_STATION = 2;

export function isCancelled({ order_status }: WithStatus): boolean {
  return getStatus(order_status).stage === 'cancelled';
}

/** Nothing is left to do for it. */
export function isSettled({ order_status }: WithStatus): boolean {
  return ['done', 'cancelled'].includes(getStatus(order_status).stage);
}

/** Rows that belong to another one are no lines of their own. */
export function isLine({ order_articles_groups_parent_id: parent }: Order): boolean {
  return !Number(parent);
}

/**
 * Who ordered, from where, and with which rules passed. Guests have written all of it, and plug-ins put it into texts: a
 * record that can't become one comes as its JSON.
 */
export function userInfoOf({ USER_INFO }: Order): Record<string, any> {
  const asWords = (name: string, value: unknown) => (name && hasOwn(value, 'toString') ? JSON.stringify(value) : value);
  return parseJson(JSON.stringify(parseJson(USER_INFO), asWords));
}

/** The remarks in an `order_comment`, the oldest first. A guest's plain text is no list yet. */
export function commentsIn(column: unknown): unknown[] {
  const entries = parseJson(column, false, true);
  return Array.isArray(entries) ? entries : [];
}

export function isComment(entry: unknown): entry is Comment {
  return Array.isArray(entry);
}

export function isByStation([, , , kind]: Comment): boolean {
  return sameId(kind, BY_STATION);
}

export const stationComment = (author: string, text: string, time: number): Comment => [author, text, time, BY_STATION];
