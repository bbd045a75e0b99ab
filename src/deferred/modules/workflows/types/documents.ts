import { safeMarkup } from '../../../../library/core/safe-markup';
import { withOwnGlobals } from '../../../../library/server/fields';
import { newElement } from '../../../../library/ui/elements/element';
import { modal } from '../../../../library/ui/modal';
import { openDialogs } from '../../../../library/ui/modal/stack';
import { screens } from '../../../../library/ui/screens';
import { toast } from '../../../../library/ui/toast';
import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { own } from '../../../../pure/own';
import { closeWaitModals } from '../../../../pure/wait-modals';
import { context } from '../../../expressions/context';
import { WorkflowExpressionResolver as resolve } from '../../../expressions/resolve';
import type { Form } from '../../../forms/form';
import { newForm } from '../../../forms/new-form';
import { printMarkup } from '../../../ui/print';
import { signatureModal } from '../../signature';
import { engine, instanceOf } from '../../state';
import { withAllRows } from '../../views/all-rows';
import { fetchForStep, resultOf, type Step, type StepTypes, sendStep } from '../step';

/** Flows that make something to keep: a document, a sheet, a print, a mail. */
export const documentTypes: StepTypes = {
  generate_pdf: (step) => sendStep(step),

  pdf_with_signature(step) {
    const content = signatureModal(
      () => step.hand('onCancel'),
      withOwnGlobals((signature: string) => sendSignature(step, signature)),
    );
    const dialog = content.closest('.vrelModal');
    const loaded = (): void => {
      const { html, styles } = resultOf(step) ?? {};
      const given = parseJson(styles, false, true);
      const rules = Object.values<string>(given).map((rule) => `#${dialog.attr('id')} ${rule}`);
      if (html) content.html(safeMarkup(html, 'document')).append($('<style>').text(rules.join('\n')));
      else failed();
    };
    const failed = (): void => {
      modal.close(dialog, true);
      modal.templates.lost_connection();
    };
    fetchForStep(step, loaded, failed);
  },

  pdf_of_view(step) {
    const instanceId = outputInstance(step);
    const send = withOwnGlobals(() => sendView(step, instanceId));
    const callback = (): void => withAllRows(containerOf(instanceId), send);
    const { kesto_call_qe_workflow_extensions: extend } = globalThis as any;
    if (extend) extend('pdf_of_view', { instanceId, callback });
    else callback();
  },

  view_to_excel(step) {
    const view = containerOf(outputInstance(step));
    withAllRows(
      view,
      withOwnGlobals(() => writeSheet(view, () => step.hand('onSuccess'))),
    );
  },

  print(step) {
    const instanceId = outputInstance(step);
    const view = containerOf(instanceId);
    const look = { height: 842, width: 1050, narrowGrid: true, style: stylesOf(instanceId) };
    withAllRows(view, () => {
      closeWaitModals();
      printMarkup(forPaper(view.clone())[0]?.outerHTML ?? '', look);
    });
  },

  email(step) {
    const { flow, workflowId, flowId } = step;
    const sent = (): void => void (isOn(flow.show_toast) && toast.new(label('sent'), 'kesto-icon kesto-icon-ok-2'));
    const send = (): void => sendStep(step, sent, flow.noLoader);
    const sendTo = (email: string): void => {
      context.PushToGCData(workflowId, flowId, { email });
      send();
    };
    if (isOn(flow.input_email)) askForAddress(resolve(flow.input_email_value) || '', withOwnGlobals(sendTo));
    else send();
  },
};

function sendSignature(step: Step, signature: string): void {
  context.PushToGCData(step.workflowId, step.flowId, { signature });
  const waiting = modal.templates.please_wait(label('module_validating'));
  sendStep(step, () => modal.close(waiting, true));
}

/** The view in the topmost dialog that holds one, else the one in which the workflow runs. */
const outputInstance = ({ instanceId }: Step): string =>
  openDialogs().find('[data-gc-instance]').last().attr('data-gc-instance') ?? instanceId;

const containerOf = (instanceId: string): JQuery => own(engine.containers, instanceId) ?? $();

/** The classes of its module, and its design for each size of screen. */
const stylesOf = (instanceId: string): string =>
  [`module-classes-${instanceOf(instanceId)?.moduleId}`, instanceId]
    .map((id) => document.getElementById(id)?.textContent ?? '')
    .join('\n');

function writeSheet(view: JQuery, done: () => void): void {
  const marked = view.find('[data-view-to-excel-row="1"]').get();
  const shown = marked.filter((row) => !row.closest('.displayNone'));
  const cellsOf = (row: HTMLElement): JQuery[] =>
    Array.from(row.querySelectorAll('[data-view-to-excel-cell="1"]'), (cell) => $('<td>').text(cell.textContent ?? ''));
  const rows = shown.map((row) => newElement('tr', cellsOf(row)));
  const table = newElement('table', rows, 'displayNone').appendTo(document.body);
  const name = `export_${time.output.date_and_time_today()}.xlsx`;
  vrel.plugins.xlsx.tableToExcel(table, name, () => {
    table.remove();
    done();
  });
}

const TABLE_CONTROLS = '.kesto-qable-search-container, .kesto-qable-filter-container, .kesto-qable-reset';

/** Nobody searches or scrolls paper: a table has all its rows there, and they are as wide as the page. */
function forPaper(copy: JQuery): JQuery {
  copy.find(TABLE_CONTROLS).remove();
  copy.find('.kesto-qable-container').css({ maxHeight: 'none', overflow: 'visible' }).children().css('width', '');
  return copy;
}

/** Buttons, fields and icons, the side menu, and what is hidden. */
const ON_SCREEN_ALONE = `a.kesto-btn, [data-element="button"], [data-element$="_search"], :input, i:empty, i[class],
  [class*="kesto-flow-sidebar"], .displayNone, .datasource-hide`;

function sendView(step: Step, instanceId: string): void {
  const container = containerOf(instanceId);
  const copy = $('<div>').attr('data-device', container.attr('data-device') ?? null);
  forPaper(copy.append(container.contents().clone())).find(ON_SCREEN_ALONE).remove();
  // Whoever makes the document takes each "i" for an icon, but people also write words in italics.
  copy.find('i').replaceWith((_index, words) => `<em>${words}</em>`);
  const data = JSON.stringify({ html: copy[0].outerHTML, styles: asOnWideScreens(stylesOf(instanceId)) });
  const send = withOwnGlobals((signature?: string) => {
    context.PushToGCData(step.workflowId, step.flowId, { data, signature });
    sendStep(step);
  });
  if (isOn(step.flow.signature)) signatureModal(() => step.hand('onCancel'), send).append(copy);
  else send();
}

/** A document has no window: the design for wide screens holds whatever its width, and no other does. */
function asOnWideScreens(styles: string): string {
  const { 479: phone, 480: tablet, 1024: wide } = screens.designMediaQuerys;
  const replace = (text: string, query: string, other: string): string => text.split(query).join(`@media ${other}`);
  return replace(replace(replace(styles, phone, 'not all'), tablet, 'not all'), wide, '(max-width: 40000px)');
}

function askForAddress(preset: string, given: (email: string) => void): void {
  const email = {
    type: 'text',
    new: 1,
    edit: 1,
    required: 1,
    validate: 'email',
    placeholder: 'name@example.com',
    label: 'module_enter_email',
    helper: label('module_enter_email_help'),
    show_helper: 1,
    formWidth: '100%',
  };
  const form: Form = newForm({
    title: label('email'),
    columns: { email },
    values: { email: preset },
    onSaved(values) {
      form.close();
      given(values.email);
    },
  });
  form.onCancel = closeWaitModals; // no step follows that could do it
  form.recreate_create_btn('button-new-blue', 'ion-ios-email-outline', label('send'));
  form.show();
}
