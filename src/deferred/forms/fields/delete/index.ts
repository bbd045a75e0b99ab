import { btn } from '../../../../library/ui/elements/button';
import { alert } from '../../../../library/ui/elements/display/alert';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { modal } from '../../../../library/ui/modal';
import { isClosed } from '../../../../library/ui/modal/stack';
import { notice } from '../../../../library/ui/modal/templates/errors';
import { escapeHtml } from '../../../../pure/escape-html';
import { isOn } from '../../../../pure/flag';
import { isUnset } from '../../../../pure/nothing';
import type { Form } from '../../form';
import { joinFirstTab } from '../../layout/tabs';

/** The button that deletes a stored record. The deleting is the owner's part, and the column has no value. */
export function render(form: Form): JQuery {
  const { block } = form.current;
  const isAtOnce = isOn(form.helpers.getOption('', 'noQuestion'));
  joinFirstTab(form);
  form.helpers.getBlock(block).addClass(form.isEdit ? 'force-display' : 'force-hide');
  block?.children('.vrel-form-label').addClass('vHidden');
  return btn('button-red button-tab button-bigger fright', `${icon(icons.trash)} ${label('delete')}`, () =>
    isAtOnce ? form.onDelete() : askFirst(form),
  );
}

function askFirst(form: Form): void {
  const confirm = btn('button-red', label('delete'), () => {
    if (isClosed(question)) return;
    const verdict = form.onDeleteCondition();
    modal.close(question, true);
    if (verdict === true) form.onDelete();
    else {
      const reason = isUnset(verdict) ? label('unknown_error') : escapeHtml(verdict);
      notice(label('ups'), alert('alert-info', reason));
    }
  });
  const question = modal.new(label('are_you_sure'), '', true, [confirm], null, { no_fullscreen: true });
}
