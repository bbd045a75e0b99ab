import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { atDepth, blocksIn } from '../blocks';
import type { Saved, Values } from '../definition';
import type { Form } from '../form';
import { readBlocks } from './collect';
import { clearErrors, showErrors } from './errors';

/**
 * One press, from reading the fields to handing their values on. A collector with files to upload interrupts it by
 * throwing "Uploading" and asks for it again afterwards, so it may take several passes: all go by this record.
 */
export interface Save extends Wish {
  actionType: string | null;
  skipsValidation: boolean;
  wasInPage: boolean;
  /** An upload may be done so quickly that it asks for the next pass while this one is still `reading`. */
  state: 'reading' | 'uploading' | 'uploaded';
}

interface Wish {
  /** The blocks to read, as they stand at each pass. */
  scope(): HTMLElement[];
  callback: Saved;
  /** A type whose fields stay out of the values, at any depth. */
  without?: string;
}

/** By the callback that collectors ask with, so that an upload that comes too late can't start anything. */
const saves = new WeakMap<Saved, Save>();

/** All that a form has: its dialog with the footer, and the tabs that wait. */
export function wholeForm(form: Form, place: JQuery = form.popup ?? form.container, depth = 1): HTMLElement[] {
  return [...blocksIn(place, atDepth(depth)), ...blocksIn(form.$HIDDEN_CONTAINER, atDepth(1))];
}

/**
 * Asked at a press. The type of a plug-in can't say that its upload has failed, but the loader goes then: such a
 * save is given up here, or what was typed could never be saved.
 */
export function isStillSaving(form: Form): boolean {
  if (form.saving?.state === 'uploading' && !loader.isShown()) form.saving = null;
  return !!form.saving;
}

/** Does nothing while another save of the form is under way. */
export function startSave(form: Form, wish: Wish): void {
  if (isStillSaving(form)) return;
  const save: Save = {
    ...wish,
    actionType: form.action_type,
    skipsValidation: isOn(form.args.disable_validations),
    wasInPage: form.save_container[0].isConnected,
    state: 'reading',
  };
  form.saving = save;
  form.savedAt = new Event('save').timeStamp;
  // For plug-ins whose types store files by themselves: they keep it, throw `Error('Uploading')`, and hand it back to
  // `steps.collect_data` when the files are stored.
  form.form_collect.current_callback = (values, actionType) => wish.callback(values, actionType);
  saves.set(form.form_collect.current_callback, save);
  clearErrors(form);
  loader.start();
  runPass(form, save);
}

/** Ends a save without its callback, as an upload must that has failed. The next press starts anew. */
export function endSave(form: Form): void {
  if (!form.saving) return;
  form.saving = null;
  loader.stop();
}

/**
 * The way in for field types. With the callback of a save, that save goes on; with another one, a new one starts.
 * Without any, the values come back at once: so a type reads the columns inside it.
 */
export function collectData(form: Form, element: JQuery, depth: number, callback?: Saved | Unset): Values | undefined {
  if (!callback) return readAtOnce(form, blocksIn(element, atDepth(depth)));
  const save = saves.get(callback);
  if (!save) startSave(form, { scope: () => wholeForm(form, element, depth), callback });
  else if (save === form.saving) resume(form, save);
  return undefined;
}

function readAtOnce(form: Form, blocks: HTMLElement[]): Values {
  // Inside a collector, the errors wait for those of all other fields.
  if (form.easyCollectActive || (form.saving && form.saving.state !== 'uploading')) return readBlocks(form, blocks);
  const values = readBlocks(form, blocks);
  if (!isRefused(form)) return values;
  showErrors(form);
  throw new Error('Validation failed');
}

export const isRefused = (form: Form): boolean => form.errors.length > 0 && form.onCollectShowErrors;

function resume(form: Form, save: Save): void {
  if (save.wasInPage && !form.save_container[0].isConnected) endSave(form);
  else if (save.state === 'uploading') runPass(form, save);
  else save.state = 'uploaded';
}

function runPass(form: Form, save: Save): void {
  let values: Values;
  try {
    values = read(form, save);
  } catch (error) {
    interrupt(form, save, error);
    return;
  }
  if (form.saving !== save) return; // a collector has ended it
  endSave(form);
  form.hasSaved = !isRefused(form);
  if (form.hasSaved) save.callback(values, save.actionType);
  else showErrors(form);
}

function read(form: Form, save: Save): Values {
  const { disable_validations } = form.args;
  save.state = 'reading';
  form.errors = [];
  form.args.disable_validations = save.skipsValidation;
  try {
    return readBlocks(form, save.scope());
  } finally {
    form.args.disable_validations = disable_validations;
  }
}

function interrupt(form: Form, save: Save, error: unknown): void {
  if (!/^(Error: )?Uploading/.test(String(error))) {
    endSave(form);
    // Or the button would seem dead.
    form.envFunction('message')?.(label('unknown_error'), icon.danger, 'danger', '', 6000);
    throw error;
  }
  if (form.saving !== save) return;
  if (save.state === 'uploaded') runPass(form, save);
  else save.state = 'uploading';
}
