import { expect, test } from 'vitest';
import { leaveCover } from './covers';

const button = (word: string, classes = '') => vrel.ele.btn(classes, word, () => said.push(word));
const said: string[] = [];

test.each<[buttons: JQuery[], canCancel: boolean, pressed: string | undefined]>([
  [[button('Yes'), button('No')], false, undefined],
  [[button('Yes')], true, 'Cancel'],
  [[button('Close', 'cancel'), button('Pay now')], false, 'Close'],
  [[button('OK')], false, 'OK'],
])('the way back answers no question', (buttons, canCancel, pressed) => {
  said.length = 0;
  const box = vrel.popup.classic('?', '', canCancel, buttons, '', '', () => said.push('Cancel'));
  leaveCover();
  expect([said[0], box?.[0].isConnected]).toEqual([pressed, !pressed]);
  vrel.popup.close(box);
});

test('the way back leaves a list of times before the dialog that it belongs to', () => {
  const { datepicker } = vrel.plugins;
  const dialog = vrel.modal.new('Profile', datepicker.getHolders(false, 1), true);
  datepicker.time(true, '', {}, dialog).find('input').trigger('click');
  for (const left of [1, 0]) {
    leaveCover();
    expect($('.picker, .vrelModal')).toHaveLength(left);
  }
});
