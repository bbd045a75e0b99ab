import { icons } from '../../../../library/ui/icons/icons';
import type { Unset } from '../../../../pure/nothing';
import { withStationComment } from '../../../../pure/rows/order';
import { sameId } from '../../../../pure/same-id';
import type { OrderRow } from '../../../../types/orders';
import type { Columns, Values } from '../../../forms/definition';
import { withLineBreaks } from '../../../forms/fields/line-breaks';
import { Form } from '../../../forms/form';
import { quickPicks } from './quick-picks';
import { send } from './send';

/** The row that somebody is writing about. */
let discussed: OrderRow | undefined;

/** The list of remarks is sent whole: what a colleague has added while somebody types must be in it. */
export function renewComments(rows: Record<string, OrderRow>): void {
  const newer = Object.values(rows).find((row) => sameId(row.id_order, discussed?.id_order));
  if (discussed && newer) discussed.order_comment = newer.order_comment;
}

/** Asks for a comment on a row, and whether the guest is to be told. The callback also runs without a comment. */
export function setComment(
  order: OrderRow,
  callback?: ((comment: string, inform: number) => void) | Unset,
  btnClass?: string | Unset,
  btnIcon?: string | Unset,
  btnText?: string | Unset,
): void {
  discussed = order;
  const confirmed = ({ order_comment, inform }: Values): void => {
    form.close();
    discussed = undefined;
    const comment = withLineBreaks(order_comment ?? '').trim();
    if (comment) {
      quickPicks.remember(comment);
      addComment(order, comment);
    }
    if (callback) callback(comment, inform);
  };
  const options = { cancel_btn_text: label('close'), cancel_left: true, container_no_padding: true };
  const form = new Form(label('comment'), columns(), {}, '', confirmed, false, options);
  form.recreate_create_btn(btnClass || 'button-new-blue', btnIcon || icons.next, btnText || label('continue'));
  const picks = quickPicks.draw((text) => form.form_setValue('order_comment', text));
  form.container.addClass('kesto-station-comment').find('.vrel-form-area').after(picks);
  form.show();
}

const columns = (): Columns => ({
  order_comment: {
    type: 'textarea',
    new: true,
    label: 'comment',
    noLabel: true,
    placeholder: 'comment',
    formWidth: '100%',
  },
  inform: {
    type: 'boolean',
    new: true,
    label: 'station_inform',
    helper: 'station_inform_helper',
    show_helper: true,
    bold: true,
    defaultValue: 1,
    formWidth: '100%',
  },
});

/** Nobody waits for the answer: a change of status that follows must not hang on it. */
function addComment(order: OrderRow, text: string): void {
  const before = order.order_comment;
  order.order_comment = withStationComment(order, globalThis.username, clean(text), time.timestamp.UTC());
  send({
    target: 'Station/Orders/Comment/Set',
    fields: { comment: order.order_comment, id: order.id_order },
    lost: 'station_comment_lost',
    undo() {
      order.order_comment = before;
    },
  });
}
