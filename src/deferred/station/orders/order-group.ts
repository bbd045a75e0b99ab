import { fileImport } from '../../../library/core/import';
import { div } from '../../../library/ui/elements/element';
import { modal } from '../../../library/ui/modal';
import type { RowButton } from '../../tables/definition';
import { Loader } from '../../tables/loader';

/** Their file is still on its way: the second half of a double click would open the dialog twice. */
const opening = new Set<string>();

/** Shows the lines of one order in a dialog. Their buttons lead to the view of the plug-in that keeps the sales. */
export function showOrderGroup(orderGroupId: string | number): void {
  const id = String(orderGroupId);
  if (opening.has(id)) return;
  opening.add(id);
  const namespace = `${isDeviceApp ? `${protocol}//${fqdn}` : ''}/kestoin/sales/adm`;
  fileImport.import({ namespace }, ['/require/mod.sales.js'], () => {
    opening.delete(id);
    const content = div('block w-100 fleft kesto-order-lines');
    const draw = (): void => {
      // The rows of a table that never stands on the page would stay in the place of all others.
      if (!content[0].isConnected) return;
      new Loader({
        container: content.empty(),
        id: 'sales',
        RFT: true,
        required_filters: [{ 'orders_groups.id_order_group': orderGroupId }],
        filters: {},
        buttons: { ...ownButtons(draw), ...window.$KESTO_REGISTER_SALES_BUTTON },
        buttons_size: 'auto',
        small: true,
        shrink: true,
        pixeling: false, // the columns give way to the buttons, which must stay in sight
        title: '',
      });
    };
    modal.new(label('order'), content, true, [], null, { width: 1280, cancel_btn_text: label('close') });
    draw();
  });
}

function ownButtons(redraw: () => void): Record<string, RowButton> {
  const button = (name: string, look: string, picture: string, fits: (status: unknown) => boolean): RowButton => ({
    class: look,
    icon: picture,
    label: label(name),
    condition: (_id, row) => window.no_buttons !== true && fits(row?.status),
    click: (_id, _row, _button, _redraw, { id_order_group, order_number }) =>
      vrel.modules.sales?.action?.embed?.(id_order_group, order_number, redraw),
  });
  return {
    finish: button('finish', 'button-green', icon.check, (status) => status === 'new'),
    delete: button('delete', 'button-red', icon.trash, (status) => status !== 'storno'),
  };
}
