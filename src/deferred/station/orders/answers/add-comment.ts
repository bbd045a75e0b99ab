import { ask } from '../../../../library/server/ask';
import { isRefusal, reasonOf } from '../../../../pure/failed-request';
import { plainText } from '../../../../pure/plain-text';
import { commentsIn, isByStation, isComment, stationComment } from '../../../../pure/rows/order';
import { sameId } from '../../../../pure/same-id';
import type { Comment, OrderRow } from '../../../../types/orders';
import type { FailedRequest } from '../../../../types/request';
import { withNewestRow } from './newest-rows';
import { tell } from './send';

const ATTEMPTS = 3;
const PAUSE = 3000;

/** Writes a remark below those of the newest row. Nobody waits for the answer: a change of status must not hang on it. */
export function addComment(order: OrderRow, newest: OrderRow, text: string): void {
  const comment = stationComment(globalThis.username, clean(text), time.timestamp.UTC());
  const before = order.order_comment;
  const lose = (failure?: FailedRequest): void => {
    order.order_comment = before;
    tell('station_comment_lost', reasonOf(failure), order.order_number);
  };

  /**
   * The list is sent whole. That of a colleague who writes at the same moment lacks this remark and takes it out again,
   * so it is looked for a little later, as after a failure that leaves its fate open.
   */
  const write = (others: unknown[], attempts: number): void => {
    const look = (failure?: FailedRequest, looks = attempts): void => {
      const found = (row?: OrderRow): void => {
        const list = row && commentsIn(row.order_comment);
        if (list ? list.some((other) => isOfAuthor(other, comment) && sameId(other[2], comment[2])) : !failure) return;
        if (attempts > 1) write(list ?? others, attempts - 1);
        else lose(failure);
      };
      // Nothing is written before the line is back: the list of this moment lacks what colleagues write meanwhile.
      const unanswered = (): void => {
        if (looks > 1) setTimeout(look, PAUSE, failure, looks - 1);
        else if (failure) lose(failure);
      };
      withNewestRow(order, found, unanswered);
    };
    order.order_comment = JSON.stringify([...others, comment]);
    ask({
      target: 'Station/Orders/Comment/Set',
      fields: { comment: order.order_comment, id: order.id_order },
      timeout: true,
      answered: () => setTimeout(look, PAUSE),
      failed: (failure) => (isRefusal(failure) ? lose(failure) : setTimeout(look, PAUSE, failure)),
    });
  };

  const others = commentsIn(newest.order_comment);
  const last = others[others.length - 1];
  // Whoever was refused an answer tries again with the same reason.
  const isThere = isOfAuthor(last, comment) && plainText(last[1]) === plainText(comment[1]);
  if (isThere) order.order_comment = newest.order_comment;
  else write(others, ATTEMPTS);
}

/** Servers may store an "&" in a way of their own, so no text is compared as it stands. */
function isOfAuthor(entry: unknown, [author]: Comment): entry is Comment {
  return isComment(entry) && isByStation(entry) && plainText(entry[0]) === plainText(author);
}
