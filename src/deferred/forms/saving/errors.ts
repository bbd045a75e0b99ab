import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { toast } from '../../../library/ui/toast';
import type { Toast } from '../../../library/ui/toast/show';
import { escapeHtml } from '../../../pure/escape-html';
import { isOn } from '../../../pure/flag';
import { plainText } from '../../../pure/plain-text';
import { blockOf, controlsOf, labelOf, type Place, rootOf } from '../blocks';
import type { ErrorEntry } from '../definition';
import type { Form } from '../form';
import { unfold } from '../layout/block';
import { openTabOf } from '../layout/tabs';

/** What a form shows of its last refusal. */
export interface ShownErrors {
  toast?: Toast;
  byBlock: Map<HTMLElement, { line: JQuery; timer: number; typed: string }>;
}

const MARK_TIME = 8000;

/** For collectors: something is wrong with the field that is being read. */
export function refuse(form: Form, ...errors: string[]): void {
  if (errors.length && !isOn(form.args.disable_validations))
    form.errors.push({ ele: form.form_collect.current, errors });
}

/** Says what is wrong: below each field, and all of it in a toast, which also names what is out of sight. */
export function showErrors(form: Form): void {
  const faults = byBlock(form.errors);
  const isQuiet = form.firstCollectNoErrors;
  const message = [...faults].flatMap(([block, texts]) => [
    `<strong>${escapeHtml(nameOf(block))}</strong><br>`,
    ...texts.map((text) => `&nbsp;&nbsp;&nbsp;${escapeHtml(text)}<br>`),
  ]);
  for (const [block, texts] of faults) markWrong(form, block, texts);

  form.firstCollectNoErrors = false;
  const hasToast = !isQuiet && !form.showErrorsInside;
  if (hasToast) form.save_container.addClass('was-refused');
  // First, as another tab may move the buttons, and a toast keeps off them only where they stand when it comes.
  if (!isQuiet) leadTo(form, [...faults.keys()]);
  if (hasToast) {
    toast.closeAll();
    const say = form.envFunction('message');
    form.shownErrors.toast = say?.(
      `<div class="vrel-form-refusal">${message.join('')}</div>`,
      icons.close,
      'danger',
      '',
      6000,
    );
  }
  form.errors = [];
  form.save_container.parents('.kesto-is-loading').removeClass('kesto-is-loading');
  vrel.try(() => form.onError?.());
}

function byBlock(entries: ErrorEntry[]): Map<HTMLElement, string[]> {
  const faults = new Map<HTMLElement, string[]>();
  for (const { ele, errors } of entries) {
    const block = blockOf(ele) ?? $(ele)[0];
    if (block) faults.set(block, [...new Set([...(faults.get(block) ?? []), ...errors.map(wordsOf).map(plainText)])]);
  }
  return faults;
}

function wordsOf(error: string): string {
  if (error.startsWith('label:')) {
    const [key, ...words] = error.slice('label:'.length).split(' ');
    return [label(key), ...words].join(' ');
  }
  return error.includes('text:') ? error.replace(/^[\s\S]*?text:/, '') : label(`validate_${error}`);
}

function nameOf(block: HTMLElement): string {
  return labelOf(block)?.textContent?.trim() || spokenParts(block)[0].getAttribute('aria-label') || '';
}

/** What screen readers take for the field: its controls, or else all of it. */
function spokenParts(block: HTMLElement): HTMLElement[] {
  const controls = controlsOf(block);
  return controls.length ? controls : [rootOf(block)];
}

/** Puts texts below a field until it changes. Owners may say in this way what a server has refused. */
export function markWrong(form: Form, block: HTMLElement, texts: string[]): void {
  unmark(form, block);
  const id = `error-${random.string()}`;
  const sentences = div('', texts.map(escapeHtml).join('<br>'));
  const line = div('vrel-form-error', [icon('ion-alert-circled'), sentences], { id }).appendTo(rootOf(block));
  $(spokenParts(block)).attr({ 'aria-invalid': 'true', 'aria-describedby': id });
  if (form.showErrorsInside) {
    line.attr('role', 'alert'); // no toast says it
    const badge = newElement('strong', escapeHtml(texts[0]), 'badge button-red error-msg');
    labelOf(block)?.append(badge.css('margin-left', 5)[0]);
  }
  block.classList.add('validation-failed', 'has-error');
  const timer = window.setTimeout(() => calm(block), MARK_TIME);
  form.shownErrors.byBlock.set(block, { line, timer, typed: typedInto(block) });
}

function calm(block: HTMLElement): void {
  block.classList.remove('validation-failed');
  labelOf(block)?.querySelector('.error-msg')?.remove();
}

const typedInto = (block: HTMLElement): string =>
  JSON.stringify((controlsOf(block) as HTMLInputElement[]).map(({ value, checked }) => [value, checked]));

/** Brings the first wrong field before the eyes, unless somebody is at work in a field. */
function leadTo(form: Form, blocks: HTMLElement[]): void {
  if (blockOf(document.activeElement)) return;
  const reachable = blocks.filter((block) => !block.closest('.force-hide'));
  const onOpenTab = reachable.find(
    (block) => block.isConnected && !block.closest('.displayNone, .hide-by-collapsible'),
  );
  const block = onOpenTab ?? reachable[0];
  if (!block) return;
  if (!onOpenTab) openTabOf(form, block);
  for (const around of $(block).parents('.collapsable').addBack('.collapsable')) unfold(around);
  const editor = block.querySelector<HTMLElement>('.has-editor:not(.shows-source) [role="textbox"]'); // hides its area
  const target = editor ?? controlsOf(block)[0] ?? block.querySelector<HTMLElement>('a[href], button, [tabindex]');
  target?.focus({ preventScroll: true });
  block.scrollIntoView?.({ block: 'center' });
}

/** A field has changed: what was wrong with it, and with the fields that it is part of, may be right now. */
export function clearErrorsAround(form: Form, element: Place): void {
  const block = blockOf(element);
  const { byBlock: shown } = form.shownErrors;
  if (!block || !shown.size) return;
  // Inputs tell of every key, also of the one that only brought the focus.
  if ($(element as JQuery).is('input:not([type="hidden"]), textarea') && shown.get(block)?.typed === typedInto(block))
    return;
  for (const wrong of [...shown.keys()]) if (wrong.contains(block)) unmark(form, wrong);
  if (!shown.size) clearErrors(form);
}

export function clearErrors(form: Form): void {
  for (const block of [...form.shownErrors.byBlock.keys()]) unmark(form, block);
  form.shownErrors.toast?.close();
  form.shownErrors.toast = undefined;
}

function unmark(form: Form, block: HTMLElement): void {
  const shown = form.shownErrors.byBlock.get(block);
  if (!shown) return;
  form.shownErrors.byBlock.delete(block);
  clearTimeout(shown.timer);
  shown.line.remove();
  calm(block);
  block.classList.remove('has-error');
  $(spokenParts(block)).removeAttr('aria-invalid aria-describedby');
}
