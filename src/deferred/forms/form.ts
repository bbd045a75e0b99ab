import { type Content, div } from '../../library/ui/elements/element';
import { icon } from '../../library/ui/elements/icon';
import { modal } from '../../library/ui/modal';
import type { Modal } from '../../library/ui/modal/options';
import { toast } from '../../library/ui/toast';
import { deepMerge } from '../../pure/deep-merge';
import { isOn } from '../../pure/flag';
import type { Unset } from '../../pure/nothing';
import { hasOwn, own } from '../../pure/own';
import { closePanel } from '../ui/popover/panel';
import { whenRemoved } from '../ui/when-removed';
import { BLOCK, findBlock, keyOf, type Place } from './blocks';
import { addButton, createButton, resetRow, saveOnlyButton, usualFace } from './buttons';
import type { Column, Columns, ErrorEntry, FormOptions, Group, Saved, Values } from './definition';
import type { DependencyIndex } from './dependencies';
import { openDialog } from './dialog';
import { type Helpers, helpersOf } from './helpers';
import { asElements, draw, reset, type Steps, stepsOf } from './layout';
import { unfold } from './layout/block';
import type { Face } from './layout/step-buttons';
import { hideColumns } from './layout/tabs';
import { type NamedSources, namedSources } from './named-sources';
import { peek } from './saving/collect';
import { clearErrors, type ShownErrors } from './saving/errors';
import { realtimeCollectors } from './saving/realtime-values';
import { endSave, type Save, startSave, wholeForm } from './saving/save';
import { type Validator, validatorsOf } from './saving/validators';
import { followFocus, type Shared, share } from './sharing';
import {
  type Collectors,
  collectorsOf,
  exampleValues,
  type Renderers,
  renderersOf,
  setValue,
  typeDefaults,
} from './type-tables';

/**
 * A form, drawn from a definition. Its owner shows it in a dialog or places its `container`, and gets the values when
 * they are right; saving them is the owner's part. Owners hand its functions around, so they are bound.
 */
export class Form {
  id: string = random.string(20);
  title: Content;
  cols: Columns;
  data: Values;
  groups: Record<string, Group> | '';
  isEdit: boolean;
  args: FormOptions;
  isMobile: boolean = window.innerWidth < 768;

  // Where things are
  /** All of the form. */
  save_container: JQuery = div('block w-100 fleft vrel-form-main-container');
  /** Where the blocks go: the same, or its column beside the tabs. */
  container: JQuery = this.save_container;
  group_container: JQuery | null = null;
  /** Where the blocks of closed tabs wait outside the page, in forms that ask for it. */
  $HIDDEN_CONTAINER: JQuery | null = null;
  popup: Modal | null = null;
  htmlBefore: JQuery;
  htmlAfter: JQuery;
  resetRow: JQuery | null = null;
  btns: JQuery[];
  top_buttons: JQuery[] = [];
  face: Face;
  hiddenKeys: string[] = [];

  // While fields are drawn
  /** A copy of the column whose turn it is, with its key and the root of its field. */
  current: Column & { col?: string; block?: JQuery | null } = {};
  /** A field with columns inside sets these four around `steps.cols`. */
  json_deepness: string[] | null = null;
  override_current_cols: Columns | null = null;
  override_current_values: Values | null = null;
  isNew = false;
  dependencyIndex: DependencyIndex = { dependentFromMe: Object.create(null), dependent: Object.create(null) };

  // While they are read
  saving: Save | null = null;
  /** The last save has handed its values on. */
  hasSaved = false;
  /** When it began, on the clock of events. */
  savedAt = 0;
  errors: ErrorEntry[] = [];
  shownErrors: ShownErrors = { byBlock: new Map() };
  action_type: string | null = null;
  /** Only one value is asked for: nothing may be uploaded. */
  easyCollectActive = false;
  onCollectUploadFiles = true;
  onCollectShowErrors: boolean;

  // What owners set
  onChange: (element?: Place) => void = () => {};
  onShow: (dialog: Modal) => void = () => {};
  onCancel: () => void = () => {};
  onDelete: () => void = () => {};
  /** True, or the reason why the record can't be deleted. */
  onDeleteCondition: () => unknown = () => true;
  onError?: () => void;
  /** Errors come as badges at the labels, in place of the toast. */
  showErrorsInside = false;
  firstCollectNoErrors = false;
  /** `onChange` runs only while both are true. */
  triggerOnChange: boolean;
  onCreateTriggerKeyUp = true;
  disableChangedTrigger = false;

  // Who else looks at the form
  shared = false;
  focus_id: string | null = null;
  /** The key of the column that each of them is at. */
  focusing: Record<string, unknown> = {};
  keyUps: Record<string, unknown> = {};

  // What field types and plug-ins work with
  helpers: Helpers = helpersOf(this);
  steps: Steps = stepsOf(this);
  form_types: Renderers = renderersOf(this);
  form_collect: Collectors = collectorsOf(this);
  form_validate: Record<string, Validator> = validatorsOf(this, peek);
  form_data: NamedSources = namedSources();
  default_form_opts: Record<string, Column> = typeDefaults();
  form_example_values: Record<string, unknown> = exampleValues();
  form_collect_for_firebase = realtimeCollectors();
  env: Record<string, ((...values: any[]) => any) | ''> = {
    message: (...values: Parameters<typeof toast.new>) => toast.new(...values),
    'picture.get': globalThis.picture ? (...values: Parameters<typeof picture.get>) => picture.get(...values) : '',
  };

  #onSaved: Saved;
  #wasShown = false;
  #focusTimer?: number;

  constructor(
    title?: Content,
    cols?: Columns | Unset,
    data?: Values | Unset,
    groups?: Record<string, Group> | Unset,
    callback?: Saved | Unset,
    isEdit?: unknown,
    options?: FormOptions | Unset,
  ) {
    const args = options || {};
    const only = args.specific_cols && args.specific_cols.length ? args.specific_cols : undefined;
    this.title = title;
    this.args = args;
    this.data = data || {};
    this.isEdit = isOn(isEdit);
    this.cols = only ? pick(cols || {}, only) : cols || {};
    // A copy: some fields enter themselves into a group.
    const tabs: Record<string, Group> = deepMerge({}, only ? {} : args.groups || groups || {});
    this.groups = Object.keys(tabs).length ? tabs : '';
    if (only) args.groups_left = false;
    this.#onSaved = callback || (() => {});
    this.onCollectShowErrors = !isOn(args.no_errors);
    this.triggerOnChange = isOn(args.trigger_on_change);

    if (this.groups && (isOn(args.speed_up) || isOn(args.step_system))) this.$HIDDEN_CONTAINER = div();
    if (isOn(args.withReset)) this.resetRow = resetRow(() => reset(this)).appendTo(this.container);
    this.container.css('padding-bottom', isOn(args.container_no_padding) ? '0px' : 'var(--below-form, 100px)');
    this.htmlBefore = asElements(args.html_before);
    this.htmlAfter = asElements(args.html_after);
    this.face = usualFace(this);
    this.init();
    this.btns = [createButton(this), ...(isOn(args.allow_save) ? [saveOnlyButton(this)] : [])];

    this.save_container.on('click', BLOCK, ({ currentTarget: block }) => {
      this.focus(keyOf(block));
      if (block.matches('.collapsable')) unfold(block);
    });
    whenRemoved(this.save_container, () => this.#end());
  }

  init = (): void => draw(this);

  /** Opens the form in a dialog that carries the given attributes. It opens only once. */
  show = (attributes?: Record<string, any> | Unset): void => {
    if (this.#wasShown) return;
    this.#wasShown = true;
    const dialog = openDialog(this, attributes || {});
    // On a phone it stays in the page while it leaves; by then it must not save any more.
    dialog.on('close', ({ target }) => target === dialog[0] && this.#end());
    this.onShow(dialog);
  };

  /** Closes the dialog as a success: `onCancel` doesn't run. */
  close = (): void => modal.close(this.popup, true);

  #end(): void {
    endSave(this);
    clearErrors(this);
    clearInterval(this.#focusTimer);
    closePanel(this.save_container.find('.popover-bound[data-tt]')); // the menus of its fields stand outside it
    this.popup = null;
  }

  /** Hands the values to a function, once they are right and all files are uploaded. */
  collect = (callback?: Saved | Unset): void =>
    startSave(this, { scope: () => wholeForm(this), callback: callback || (() => {}) });

  /** Saves, as the form's own button does. */
  callback = (): void => this.collect(this.#onSaved);

  form_setValue = (key: string, value: unknown): void => setValue(this, key, value);

  hide = (keys: string[]): void => {
    this.hiddenKeys.push(...keys);
    hideColumns(this, keys);
  };

  /** Before `show`. */
  addBtn = (button: JQuery, handler: (button: JQuery, values: Values) => void, top?: unknown): void =>
    addButton(this, button, handler, top);

  /** Before `show`: puts a button that saves in the place of the first one. */
  recreate_create_btn = (colour: string, iconClasses: string | Unset, title: string): void => {
    this.face = { colour, title: iconClasses ? `${title} ${icon(iconClasses)}` : title };
    this.btns[0] = createButton(this, 'button');
  };
  recreate_create_button = this.recreate_create_btn;

  /** A picture of a column's block: nothing in it answers. */
  copyBlock = (key: string): JQuery => ($(findBlock(this, key) ?? []) as JQuery).clone();

  envFunction = (name: string): ((...values: any[]) => any) | undefined => {
    const found = own(this.env, name);
    if (!found) console.warn(`missing env function : ${name}`);
    return found || undefined;
  };

  share = (options: unknown, done?: Shared): void => share(this, options, done);

  /** Works once, and holds its timer from then on. */
  enable_focusing = (id: string): void => {
    this.#focusTimer = followFocus(this, id);
    Object.assign(this, { enable_focusing: this.#focusTimer });
  };

  focus = (key: string): void => {
    if (!this.focus_id) return;
    this.focusing[this.focus_id] = key;
    this.onChange();
  };
}

function pick(columns: Columns, keys: string[]): Columns {
  return Object.fromEntries(keys.filter((key) => hasOwn(columns, key)).map((key) => [key, columns[key]]));
}
