import { btn, btn_squared } from '../../../../library/ui/elements/button';
import { alert } from '../../../../library/ui/elements/display/alert';
import { div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { type Modal, modal } from '../../../../library/ui/modal';
import { isClosed, openDialogs } from '../../../../library/ui/modal/stack';
import { askFirst } from '../../../../library/ui/modal/templates/messages';
import { popup } from '../../../../library/ui/popup';
import { toast } from '../../../../library/ui/toast';
import { eachListed } from '../../../../pure/each-listed';
import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { own } from '../../../../pure/own';
import { closeWaitModals } from '../../../../pure/wait-modals';
import { resolveMarkup } from '../../../expressions/resolve';
import { openMenu } from '../../../ui/context-menu';
import type { Flow, Id } from '../../definition';
import { engine } from '../../state';
import { awaitSuccess, inRun, tellSuccess } from '../run';
import type { Step, StepTypes } from '../step';
import { openTarget, withTarget } from './views';

interface Button {
  /** The outcome that a press hands. */
  id: Id;
  btn_title?: unknown;
  btn_icon?: string;
  btn_icon_pos?: string;
  btn_class?: string;
  skip_validations?: unknown;
}

/** A popup's buttons are words, and have only these colours. */
const POPUP_COLOURS: Record<string, string> = {
  'button-red': 'danger',
  'button-green': 'success',
  'alert-kesto-2': 'success',
  'button-accept': 'success',
  'button-new-blue': 'info',
  'button-blue': 'info',
};

const SETTING = 'popup_setting_';
const WAY_BACK = /cancel|abbrechen|back|zurück/i;

/** Flows that talk to the user. */
export const dialogTypes: StepTypes = {
  modal_with_view: (step) =>
    withTarget(step, (target) => {
      const { flow, workflowId, flowId, next } = step;
      const settings = Object.entries(flow).filter(([name]) => name.includes(SETTING));
      const options = Object.fromEntries(settings.map(([name, value]) => [name.replace(SETTING, ''), value]));
      const buttons = buttonsOf(flow.footer_buttons).map((button) => {
        const words = wordsOf(button);
        return btn(button.btn_class, words, () => {
          const mayGo = isOn(button.skip_validations) || WAY_BACK.test(words);
          if (mayGo || !pointAtUnfinished(dialog)) press(step, dialog, button);
        });
      });
      const content = div('kesto-custom-module-modal-with-view');
      const dialog = openDialog(step, markupOf(step, flow.modal_title) || '&nbsp;', content, buttons, options);
      const succeed = (): void => next(flowId, 'triggerSuccess', workflowId);
      inRun(step.instanceId, (run) => {
        const answer = awaitSuccess(run, `${workflowId}/${flowId}`, dialog, succeed);
        registerOnTriggerSuccess(workflowId, flowId, answer);
      });
      openTarget(step, target, content, { hideTitle: isOn(flow.hide_view_title) });
    }),

  popup(step) {
    const { flow, hand } = step;
    const [title, text] = [markupOf(step, flow.modal_title), markupOf(step, flow.modal_text)];
    const content = flow.background ? alert(`inherit-font ${flow.background}`, text, flow.alert_icon) : inOneLine(text);
    const stored = buttonsOf(flow.footer_buttons);
    if (isOn(flow.mobile_prefer_alert)) {
      const buttons = stored.map((button) =>
        btn(own(POPUP_COLOURS, button.btn_class ?? ''), wordsOf(button), () => hand(button.id)),
      );
      popup.classic(title, content, isOn(flow.cancel), buttons, '', '', () => hand('onCancel'));
      return;
    }
    const buttons = stored.map((button) => btn(button.btn_class, wordsOf(button), () => press(step, dialog, button)));
    const dialog = openDialog(step, title, content, buttons);
    dialog.find('div.vrel-modal-container').addClass('allow-user-select');
  },

  button_modal(step) {
    const { flow } = step;
    const pressing = (button: Button) => (): void => press(step, dialog, button);
    const choices = buttonsOf(flow.modal_buttons).map((button) =>
      btn_squared(4, 12, button.btn_class, button.btn_icon, textOf(button.btn_title), '', pressing(button)),
    );
    const buttons = buttonsOf(flow.footer_buttons).map((button) =>
      btn(button.btn_class, wordsOf({ ...button, btn_icon_pos: '' }), pressing(button)),
    );
    const content = div('block w-100 fleft', div('vrel-modal-choices', choices));
    const dialog = openDialog(step, textOf(flow.modal_title), content, buttons);
  },

  are_you_sure({ flow, hand }) {
    askFirst(() => hand('onSuccess'), { text: textOf(flow.customText), onNo: () => hand('onCancel') });
  },

  close_last_modal({ instanceId, flow, hand }) {
    inRun(instanceId, ({ spared }) => {
      if (!isOn(flow.closeAll)) modal.closeLast(spared);
      else if (spared?.length) modal.close(openDialogs().not(spared).not('[data-blocked="1"]'), true);
      else modal.closeAll();
    });
    setTimeout(() => hand('onSuccess'), isMobileSize() ? 550 : 200);
  },

  pleaseWait({ hand }) {
    modal.templates.please_wait();
    hand('onSuccess');
  },

  pleaseWaitStop({ hand }) {
    closeWaitModals();
    hand('onSuccess');
  },

  openMenu({ flow, clickArgs: { el, event }, hand }) {
    const entries = eachListed<any, JQuery>(parseJson(flow.values), 'the menu of a workflow', (entry) =>
      btn('', wordsOf({ id: entry.id, btn_icon: entry.icon, btn_title: entry.value }), () => hand(entry.id)),
    );
    // A button for ticked rows hands their ids, and a workflow that starts by itself has no element.
    const target = el && !Array.isArray(el) ? $(el) : $(document.activeElement as HTMLElement);
    openMenu(target, entries, event);
  },

  triggerSuccess({ instanceId }) {
    const registered = Object.entries(engine.onTriggerSuccess);
    for (const [workflowId] of registered) delete engine.onTriggerSuccess[workflowId];
    inRun(instanceId, (run) => {
      tellSuccess(run);
      for (const [, handlers] of registered) for (const handler of Object.values(handlers)) handler();
    });
  },
};

/** The function runs once, when any flow of the type `triggerSuccess` plays. */
export function registerOnTriggerSuccess(workflowId: Id, flowId: Id, fn: () => void): void {
  engine.onTriggerSuccess[workflowId] = { ...engine.onTriggerSuccess[workflowId], [flowId]: fn };
}

const textOf = (value: unknown): string => String(vrel.helpers.getText(value));
/** Without its markup. The words of two lines stay apart. */
const inOneLine = (markup: string): string => clean(markup.replace(/<(br|\/(p|div|li|h\d))\b/gi, ' $&'));
const markupOf = ({ clickArgs }: Step, value: unknown): string => resolveMarkup(textOf(value), clickArgs);
const buttonsOf = (stored: unknown): Button[] =>
  eachListed<Button, Button>(parseJson(stored), "a dialog's buttons", (button) => button);

function wordsOf({ btn_title, btn_icon, btn_icon_pos }: Button): string {
  const parts = [btn_icon && icon(btn_icon), textOf(btn_title)].filter(Boolean);
  return (btn_icon_pos === 'after' ? parts.reverse() : parts).join(' ');
}

function openDialog(
  { flow, hand }: Step,
  title: string,
  content: JQuery | string,
  buttons: JQuery[],
  more = {},
): Modal {
  const options = { ...more, ...sizeOf(flow), no_cancel_button: isOn(flow.no_cancel_button) };
  return modal.new(title, content, isOn(flow.cancel), buttons, () => hand('onCancel'), options);
}

const sizeOf = ({ width }: Flow): { width?: number } => (Number(width) ? { width: Number(width) } : {});

function press({ flow, hand }: Step, dialog: Modal, { id }: Button): void {
  if (isClosed(dialog)) return;
  if (isOn(flow.close_modal_after)) modal.close(dialog, true);
  hand(id);
}

/** Tells whether there is such a step. */
function pointAtUnfinished(dialog: Modal): boolean {
  const unfinished = dialog.find('.kesto-unfinished').first();
  if (!unfinished.length) return false;
  toast.new(label('module_unfinished_steps'), 'ion-close', 'danger');
  unfinished.addClass('kesto-unfinished-highlight');
  setTimeout(() => unfinished.removeClass('kesto-unfinished-highlight'), 5000);
  modal.scroll(dialog, unfinished);
  return true;
}
