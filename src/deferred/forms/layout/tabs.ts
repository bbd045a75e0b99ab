import { getText } from '../../../library/core/get-text';
import { btn } from '../../../library/ui/elements/button';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { dropSecondPress } from '../../../library/ui/second-tap';
import { isOn } from '../../../pure/flag';
import { asLength } from '../../../pure/length';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { colorPicker } from '../../pickers/colour';
import { popover } from '../../ui/popover';
import { atDepth, blocksIn, findBlocks, keyOf, typeOf, withKey } from '../blocks';
import type { Group } from '../definition';
import type { Form } from '../form';
import { wordsOrKey } from './label';
import { showStep } from './step-buttons';

/** The groups of a form as a bar of tabs, as a list at the left, as headings that fold, or as steps. */

const ICONS: Record<string, string[]> = {
  info: ['general'],
  advanced: ['settings', 'advanced'],
  'paint-bucket': ['appearance', 'design'],
  'notification-8': ['reminder', 'reminders', 'notification', 'notifications'],
  'button-2': ['button'],
  edit2: ['content'],
  font: ['text'],
  money: ['price', 'pricing'],
  eye: ['preview'],
};

export const tabsOf = (form: Form): JQuery => form.group_container?.children('[data-group-id]') ?? $();
export const activeTab = (form: Form): JQuery => tabsOf(form).filter('.button-active');

/** Splits the form into a column for the tabs and one for the fields. */
export function addLeftColumn(form: Form): void {
  const { args } = form;
  if (form.isMobile) args.groups_left = false;
  if (!isOn(args.groups_left) || isOn(args.collapsible)) return;
  const left = div('vrel-form-group-left').toggleClass('displayNone', isOn(args.no_groups));
  form.container = div('vrel-form-group-main vrel-form-columns').css('min-height', asLength(args.minHeight || ''));
  form.save_container.addClass('with-group-left').prepend(left, form.container);
  args.width = 850;
}

/** No tab is open at first: until the form is shown, all its fields are there. */
export function addTabs(form: Form): void {
  const { args, groups } = form;
  if (!groups) return;
  const drawn = new Set(blocksIn(form.container).map(keyOf));
  const filled = Object.keys(groups).filter((id) => entriesOf(groups[id]).some((entry) => drawn.has(shownBy(entry))));
  if (!filled.length && form.$HIDDEN_CONTAINER) {
    Object.assign(form, { groups: '', $HIDDEN_CONTAINER: null });
    return;
  }

  const left = form.save_container.children('.vrel-form-group-left');
  const place = ({ sort }: Group): number => (isUnset(sort) ? Number.MAX_VALUE : Number(sort));
  filled.sort((a, b) => place(groups[a]) - place(groups[b]));
  form.group_container = div(
    'form-head',
    filled.map((id) => createTab(form, id, groups[id], left.length > 0)),
  )
    .toggleClass('displayNone', isOn(args.no_groups))
    .toggleClass('collapsible', isOn(args.collapsible))
    .toggleClass('form-steps', isOn(args.step_system) && !isOn(args.collapsible) && !left.length)
    .prependTo(left.length ? left : form.container);
  if (isOn(args.collapsible)) foldAll(form, true);
}

/** Enters the column that is being drawn into the first group. */
export function joinFirstTab({ groups, current }: Form): void {
  const [first] = Object.values(groups || {});
  if (first) first.collection = [...Object.values(first.collection ?? []), String(current.col)];
}

/** The entries of a group, each as the keys that lead to its column. */
const entriesOf = (group?: Group): string[][] =>
  Object.values(group?.collection ?? []).map((entry) => String(entry).split(':'));

const shownBy = ([key, inner]: string[]): string => (inner && inner !== '*' ? inner : key);

function createTab(form: Form, id: string, group: Group, isAtLeft: boolean): JQuery {
  const words = newElement('span', wordsOrKey(getText(group.label, true), id), 'fellipsis');
  const look = `button-grey ${isAtLeft ? 'text-left p-5' : 'button-tab'}`;
  const tab = btn(look, [icon(iconOf(id, group)), words], () => openTab(form, tab, group));
  tab.attr({ id: random.string(), 'data-group-id': id, 'data-sort': group.sort });
  if (group.tip) popover.tip(tab, 'bottom', getText(group.tip));
  if (isOn(form.args.collapsible)) tab.attr('aria-expanded', 'false');
  return tab;
}

function iconOf(id: string, { icon: given }: Group): string {
  if (given) return given.startsWith('icon.') ? String(own<unknown>(globalThis.icon, given.slice(5)) ?? '') : given;
  const name = Object.keys(ICONS).find((picture) => ICONS[picture].includes(id));
  return name ? `kesto-icon kesto-icon-${name}` : globalThis.icon.more;
}

function openTab(form: Form, tab: JQuery, group: Group): void {
  // The second half of a double click would skip a step, fold the tab again, or hit the page behind a dialog that has
  // become lower: that closes it, with all that was typed.
  dropSecondPress();
  const folds = isOn(form.args.collapsible);
  const closes = folds && tab.hasClass('button-active');
  markActive(form, activeTab(form), false);
  if (folds) foldAll(form, closes);
  if (closes) return;

  popover.destroy(form.save_container.find('.grid-entry.popover-bound'));
  colorPicker.hide();
  markActive(form, tab, true);
  if (form.$HIDDEN_CONTAINER) swapBlocks(form, form.$HIDDEN_CONTAINER, group);
  else showOnly(form, group);
  if (folds) tab[0].after(...foldingBlocks(form));
  // Fields that measure themselves had no size while they were away.
  window.dispatchEvent(new Event('resize'));
  showStep(form);
  if (typeof group.onClick === 'function') group.onClick();
}

function markActive(form: Form, tab: JQuery, isActive: boolean): void {
  tab.toggleClass('button-active fw-600', isActive).toggleClass('button-grey', !isActive);
  tab.attr(isOn(form.args.collapsible) ? 'aria-expanded' : 'aria-current', String(isActive));
  if (!isActive || !isOn(form.args.step_system)) return;
  const tabs = tabsOf(form).get();
  const place = tabs.indexOf(tab[0]);
  const isNear = (index: number): boolean => Math.abs(index - Math.max(place, 1)) <= 1;
  for (const [index, step] of tabs.entries()) {
    step.classList.toggle('is-passed', index < place);
    // A phone has room for three steps.
    step.classList.toggle('out-of-view', form.isMobile && !isNear(index));
  }
}

const foldingBlocks = (form: Form): HTMLElement[] => blocksIn(form.container, `${atDepth(1)}:not(.ignore-collapsible)`);

function foldAll(form: Form, isFolded: boolean): void {
  $(foldingBlocks(form)).toggleClass('hide-by-collapsible', isFolded);
}

/** Only the blocks of the open tab are in the page, in the order of its group. */
function swapBlocks(form: Form, waiting: JQuery, group: Group): void {
  waiting[0].append(...(isOn(form.args.collapsible) ? foldingBlocks(form) : blocksIn(form.container, atDepth(1))));
  const keys = new Set(entriesOf(group).flat());
  const blocks = [...keys].flatMap((key) => blocksIn(waiting, atDepth(1) + withKey(key)));
  $(blocks).removeClass('hide-by-collapsible');
  if (form.htmlAfter[0]?.parentNode === form.container[0]) form.htmlAfter[0].before(...blocks);
  else form.container[0].append(...blocks);
}

function showOnly(form: Form, group: Group): void {
  const entries = entriesOf(group);
  const keys = new Set(entries.flat());
  const withAllInside = new Set(entries.flatMap((parts) => parts.filter((_key, index) => parts[index + 1] === '*')));
  const always = isOn(form.args.collapsible) ? '.force-display, .ignore-collapsible' : '.force-display';
  const blocks = blocksIn(form.container);
  const shown = new Set(blocks.filter((block) => keys.has(keyOf(block)) || block.matches(always)));
  for (const block of [...shown])
    if (withAllInside.has(keyOf(block)) || typeOf(block) === 'rows')
      for (const inner of blocksIn(block)) shown.add(inner);
  for (const block of blocks) block.classList.toggle('displayNone', !shown.has(block));
}

export function openFirstTab(form: Form): void {
  if (!activeTab(form).length) tabsOf(form).first().trigger('click');
}

export function openTabOf(form: Form, block: HTMLElement): void {
  const keys = $(block).parents('.vrel-form-block').addBack().get().map(keyOf);
  const tabWith = (key: string): HTMLElement | undefined =>
    tabsOf(form)
      .get()
      .find((tab) => keysOf(form, tab).includes(key));
  const tab = keys.reverse().map(tabWith).find(Boolean);
  if (tab && !tab.classList.contains('button-active')) $(tab).trigger('click');
}

const keysOf = (form: Form, tab: HTMLElement): string[] =>
  entriesOf(own(form.groups || {}, tab.dataset.groupId ?? '')).map(shownBy);

/** Hides columns for good, and the tabs that have nothing else. */
export function hideColumns(form: Form, keys: string[]): void {
  for (const key of keys) $(findBlocks(form, key)).addClass('force-hide');
  const isShown = (key: string): boolean => findBlocks(form, key).some((block) => !block.matches('.force-hide'));
  for (const tab of tabsOf(form)) if (!keysOf(form, tab).some(isShown)) $(tab).remove();
  openFirstTab(form);
  showStep(form);
}
