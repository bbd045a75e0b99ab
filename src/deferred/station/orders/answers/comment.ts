import { icons } from '../../../../library/ui/icons/icons';
import type { Unset } from '../../../../pure/nothing';
import type { OrderRow } from '../../../../types/orders';
import type { Columns, Values } from '../../../forms/definition';
import { withLineBreaks } from '../../../forms/fields/line-breaks';
import { newForm } from '../../../forms/new-form';
import { addComment } from './add-comment';
import { withNewestRow } from './newest-rows';
import { quickPicks } from './quick-picks';

type Confirmed = (comment: string, inform: number) => void;

/** Asks for a comment on a row, and whether the guest is to be told. The callback also runs without a comment. */
export function setComment(
  order: OrderRow,
  callback?: Confirmed | Unset,
  btnClass?: string | Unset,
  btnIcon?: string | Unset,
  btnText?: string | Unset,
): void {
  const confirmed: Confirmed = (comment, inform) => {
    const done = (): void => void (callback && callback(comment, inform));
    const write = (newest = order): void => {
      loader.stop();
      addComment(order, newest, comment);
      done();
    };
    if (!comment) {
      done();
      return;
    }
    loader.start();
    withNewestRow(order, write, () => write()); // a slow line is waited for, as in `changeOrder`
  };
  askForComment(confirmed, btnClass, btnIcon, btnText);
}

/** The dialog alone: what it hands over is not written yet. */
export function askForComment(
  confirmed: Confirmed,
  btnClass?: string | Unset,
  btnIcon?: string | Unset,
  btnText?: string | Unset,
  about?: JQuery,
): void {
  const submit = ({ order_comment, inform }: Values): void => {
    form.close();
    const comment = withLineBreaks(order_comment ?? '').trim();
    if (comment) quickPicks.remember(comment);
    confirmed(comment, inform);
  };
  const form = newForm({
    title: label('comment'),
    columns: columns(),
    onSaved: submit,
    cancel_btn_text: label('close'),
    cancel_left: true,
    container_no_padding: true,
  });
  form.recreate_create_btn(btnClass || 'button-new-blue', btnIcon || icons.next, btnText || label('continue'));
  const picks = quickPicks.draw((text) => form.form_setValue('order_comment', text));
  form.container.addClass('kesto-station-comment').find('.vrel-form-area').after(picks);
  if (about) form.container.prepend(about);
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
