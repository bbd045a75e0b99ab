import { formBlock } from '../../../library/ui/elements/blocks';
import { progressMarkup } from '../../../library/ui/elements/display/progress';
import type { Content } from '../../../library/ui/elements/element';
import { openDialogs } from '../../../library/ui/modal/stack';
import { please_wait } from '../../../library/ui/modal/templates/waiting';
import type { Unset } from '../../../pure/nothing';

/** The one dialog that shows how far long tasks are, each with a bar of its own. */
export function multiple_processes(text?: Content): JQuery {
  const open = openDialogs().filter('.mutliple_processes');
  if (open.length) return open;
  const dialog = please_wait(text).addClass('mutliple_processes');
  dialog.find('.progress').remove();
  return dialog;
}

/** Adds a task by the first word of its name, or tells how far it is: a percentage, "DONE" or "ABORT". */
export function new_process(
  given?: string | Unset,
  value?: number | string | Unset,
  processesDialog?: JQuery | Unset,
  text?: Content,
): JQuery {
  const dialog = processesDialog || multiple_processes(text);
  const name = given || 'Loading';
  const [key] = name.split(' ');
  const bar = dialog.find('.progress-bar').filter((_index, element) => element.classList.contains(key));
  if (!bar.length) {
    const block = formBlock('50%').append(progressMarkup({ percent: 0, classes: 'button-green' }));
    block.find('.progress-bar').addClass(key).attr('aria-label', name);
    dialog.find('.vrel-modal-container > div').append(block);
    return dialog;
  }
  const isEnd = value === 'DONE' || value === 'ABORT';
  const percent = isEnd ? '100%' : `${String(value || 0).replace('%', '')}%`;
  bar.css('width', percent).attr('aria-valuenow', Number.parseFloat(percent)).find('span').text(percent);
  if (isEnd) bar.addClass(value).toggleClass('button-rainbow', value === 'DONE');
  return dialog;
}

type Waiting = { dialog: JQuery; callback: () => void };
let waiting: Waiting[] = [];
let timer = 0;

/** Runs the callback once every task of the dialog has ended. */
export function check_processes(processesDialog: JQuery, callback: () => void): void {
  waiting.push({ dialog: processesDialog, callback });
  timer ||= window.setInterval(check, 100);
}

/** Nobody waits for a dialog that is gone. */
function check(): void {
  const present = waiting.filter(({ dialog }) => dialog[0]?.isConnected);
  const isRunning = ({ dialog }: Waiting): boolean => dialog.find('.progress-bar').not('.DONE, .ABORT').length > 0;
  waiting = present.filter(isRunning);
  if (!waiting.length) {
    clearInterval(timer);
    timer = 0;
  }
  for (const entry of present) if (!waiting.includes(entry)) vrel.try(entry.callback);
}
