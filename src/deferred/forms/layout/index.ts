import { input } from '../../../library/ui/elements/controls/input';
import { type Content, div } from '../../../library/ui/elements/element';
import { isUnset, type Unset } from '../../../pure/nothing';
import { blocksIn, findBlock } from '../blocks';
import { enableReset } from '../buttons';
import type { Columns, Saved, Values } from '../definition';
import { testTogether } from '../dependencies';
import { moveToFooter } from '../dialog';
import type { Form } from '../form';
import { clearErrors } from '../saving/errors';
import { collectData, isStillSaving } from '../saving/save';
import { noteDrawn } from '../touched';
import { addFieldBlock } from './block';
import { drawColumns } from './columns';
import { activeTab, addLeftColumn, addTabs, hideColumns, tabsOf } from './tabs';

/** The steps of drawing and reading. Types with columns inside use `cols` and `collect_data`, one level deeper. */
export interface Steps {
  group_left(): void;
  cols(columns: Columns, depth: number, container: JQuery): JQuery;
  add_current(depth: number, container: JQuery): void;
  do_action(): void;
  head(): void;
  collect_data(element: JQuery, depth: number, callback?: Saved | Unset): Values | undefined;
}

export const stepsOf = (form: Form): Steps => ({
  group_left: () => addLeftColumn(form),
  cols: (columns, depth, container) => drawColumns(form, columns, depth, container),
  add_current: (depth, container) => addFieldBlock(form, depth, container, form.override_current_cols ?? form.cols),
  do_action: () => addAction(form),
  head: () => addTabs(form),
  collect_data: (element, depth, callback) => collectData(form, element, depth, callback),
});

/** Draws all fields, each as its dependencies want it. */
export function draw(form: Form): void {
  const { steps, helpers } = form;
  steps.group_left();
  steps.cols(form.cols, 1, form.container);
  tellIfEmpty(form);
  steps.do_action();
  steps.head();
  testTogether(form, () => {
    for (const key of Object.keys(form.dependencyIndex.dependentFromMe)) {
      const block = findBlock(form, key);
      if (block) helpers.changed($(block));
    }
  });
  if (form.isEdit) noteDrawn(form);
  form.container.prepend(form.htmlBefore).append(form.htmlAfter);
}

/** A definition that has forgotten this flag looks right everywhere else. */
function tellIfEmpty({ cols, container, isEdit }: Form): void {
  const keys = Object.keys(cols);
  if (keys.length && !blocksIn(container).length)
    console.warn(`The form shows none of its columns (${keys}): is "${isEdit ? 'edit' : 'new'}: 1" missing?`);
}

/** What an owner puts around the fields. Loose words need an element, to be kept and placed. */
export function asElements(content: Content): JQuery {
  if (isUnset(content)) return $();
  return typeof content === 'object' ? (div('', content).contents() as JQuery) : div('', content);
}

function addAction({ args, container }: Form): void {
  if (isUnset(args.do_action)) return;
  const attributes = { 'data-col': 'do_action', 'data-depth': 1, 'data-type': 'hidden' };
  container.append(div('vrel-form-block force-hide', input('do_action', 'hidden', args.do_action), attributes));
}

/** Draws the fields anew, as they were before anybody typed. The open tab, and what the owner has hidden, stay. */
export function reset(form: Form): void {
  if (isStillSaving(form)) return;
  const open = activeTab(form).attr('data-group-id');
  clearErrors(form);
  form.htmlBefore.add(form.htmlAfter).detach();
  form.container = form.save_container;
  form.container
    .children()
    .not(form.resetRow ?? '')
    .remove();
  form.$HIDDEN_CONTAINER?.empty();
  form.popup?.find('.append-me-to-footer').remove();

  form.triggerOnChange = false;
  form.init();
  moveToFooter(form);
  tabsOf(form)
    .filter((_index, tab) => tab.dataset.groupId === open)
    .trigger('click');
  if (form.hiddenKeys.length) hideColumns(form, form.hiddenKeys);
  enableReset(form, false);
  form.triggerOnChange = true;
}
