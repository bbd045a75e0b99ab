import { btn } from '../../../library/ui/elements/button';
import { div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { blockOf, findBlock, keyOf, type Place } from '../../forms/blocks';
import type { Form } from '../../forms/form';
import { newForm } from '../../forms/new-form';
import type { Loader } from '../loader';
import { addBadge, badgeValues, removeBadges } from './badges';
import { fieldsOf, MOMENTS } from './fields';
import { bindReset, pickerButton } from './picker';
import { addRange, type DateRange, type Filter, isDate, isMultiple, offeredFilters } from './values';

const TYPING_PAUSE = 800;
const TYPED = 'input:not([readonly], [type="checkbox"], [type="radio"]), textarea';

/** These always hold a value, which counts once somebody has touched it. */
const PROPOSING = ['bigNumber', 'birthday'];

/** Draws the bar with the table's current filters, in the place of the one that is there. Each change applies all of it. */
export function drawFilterBar(paged: Loader): void {
  const { args, frame } = paged;
  if (!args.filters && !isOn(args.dateFilter)) return;
  const filters = offeredFilters(args);
  const touched = new Set(Object.keys(paged.filters));
  const isMeant = ([key, { type = '' }]: Filter): boolean => !PROPOSING.includes(type) || touched.has(key);
  const apply = (): void => applyBar(paged, form, filters.filter(isMeant));
  const fields = fieldsOf(args, filters, (key, filter) => pickerButton(paged, key, filter, apply));
  const values = Object.keys(fields).map((key) => [key, own(paged.filters, key) ?? '']);
  const form: Form = newForm({ columns: fields, values: Object.fromEntries(values), container_no_padding: true });

  removeBadges(paged);
  for (const [key, filter] of filters) finishField(paged, form, [key, filter], apply);
  if (isOn(args.dateFilter)) showDates(form, paged.date);
  const starts = form.container.find('.range-start').get();
  for (const start of starts) joinEnds($(start));

  let timer: number | undefined;
  form.triggerOnChange = true;
  form.onChange = (element: Place): void => {
    const block = blockOf(element);
    if (!block) return;
    const [key, filter] = filters.find(([other]) => other === keyOf(block)) ?? [];
    for (const start of starts) askForEnds($(start));
    if (key) touched.add(key);
    if (key && filter && isMultiple(filter)) takeChoice(paged, $(block).find('select'), [key, filter], apply);
    clearTimeout(timer);
    if (block.querySelector(TYPED))
      timer = window.setTimeout(() => form.container[0].isConnected && apply(), TYPING_PAUSE);
    else apply();
  };

  paged.filter_container = form.container.addClass('kesto-qable-date-filters');
  const bar = div('block w-100 fleft text-center kesto-qable-filter-container', form.container);
  const [first, second] = Object.values(fields);
  bar.toggleClass('is-empty', !first).toggleClass('is-small', !second && first?.type !== 'grid');
  const old = frame.children('.kesto-qable-filter-container');
  if (old.length) old.replaceWith(bar.toggleClass('displayNone', !!paged.stopLoading));
  else frame.prepend(bar);
}

/** What a field needs as a filter, and not in a form. */
function finishField(paged: Loader, form: Form, [key, filter]: Filter, apply: () => void): void {
  const block = blockFor(form, key);
  const value = own(paged.filters, key);
  const list = block.find('select');
  const none = list.children('[value=""]:empty').addClass('for-none').text(label('all'));
  // Among the rows of a cached table it stands last, and moving it would choose another.
  if (none.index() > 0) list.prepend(none).val(value ?? '');
  // Without an entry for none a list would show its first one, which nobody has asked for.
  if (isUnset(value)) list.val('');
  if (filter.type === 'qable') bindReset(block);
  // Fields of a form propose the present.
  if (MOMENTS.includes(filter.type ?? '') && isUnset(value))
    block
      .add(blockFor(form, `${key}_end`))
      .find('input')
      .val('');
  if (!isMultiple(filter)) return;
  for (const part of String(value ?? '').split(',')) addBadge(paged, list, [key, filter], part, apply);
  list.addClass('multiple').val('');
}

function takeChoice(paged: Loader, list: JQuery, filter: Filter, apply: () => void): void {
  addBadge(paged, list, filter, String(list.val() ?? ''), apply);
  list.val('');
}

function showDates(form: Form, { start, end }: DateRange): void {
  for (const [key, text = ''] of Object.entries({ date_start: start, date_end: end })) {
    const [day, clock = ''] = text.split(' ');
    blockFor(form, key).find('input.datepicker').val(day);
    blockFor(form, key).find('input.timepicker').val(clock);
  }
}

/** The ends of a range stay in one line, and only the first has a label. */
function joinEnds(start: JQuery): void {
  start.add(start.next()).wrapAll(div('qable-filter-range'));
  const name = start.find('.vrel-form-label').text().trim();
  for (const [key, block] of Object.entries({ from: start, until: start.next() })) {
    const spoken = [name, label(key)].filter(Boolean).join(', ');
    block.find('input.datepicker').attr('aria-label', spoken);
    block.find('input.timepicker').attr('aria-label', `${spoken}, ${label('time')}`);
  }
  askForEnds(start);
}

/** Without both ends all days are shown, so the one that is still missing says so. */
function askForEnds(start: JQuery): void {
  const [first, last] = [start, start.next()].map((block) => block.find('input.datepicker'));
  first.attr('placeholder', label(last.val() ? 'from_missing' : 'all'));
  last.attr('placeholder', first.val() ? label('until_missing') : '');
  first.attr('aria-invalid', String(!first.val() && !!last.val()));
  last.attr('aria-invalid', String(!last.val() && !!first.val()));
}

const blockFor = (form: Form, key: string): JQuery => $(findBlock(form, key) ?? []) as JQuery;

function applyBar(paged: Loader, form: Form, offered: Filter[]): void {
  const read = form.helpers.easyCollect;
  const filters: Record<string, unknown> = {};
  for (const [key, filter] of offered) {
    // Forms look for what they lack in other open forms.
    if (!findBlock(form, key)) continue;
    if (filter.type === 'date') {
      addRange(filters, key, read(key), read(`${key}_end`));
      continue;
    }
    const picked = filter.type === 'qable' && blockFor(form, key).find('[data-value]').attr('data-value');
    const value = isMultiple(filter) ? badgeValues(paged, key).join(',') : picked || read(key);
    // A switch that nobody has touched is off too, and asks for nothing.
    if (filter.type === 'boolean' ? isOn(value) : !isUnset(value)) filters[key] = value;
  }
  const [start, end] = isOn(paged.args.dateFilter) ? [read('date_start'), read('date_end')] : [];
  const date = [start, end].every(isDate) ? { start, end } : {};

  const asked = (values: Record<string, unknown>, range: DateRange): string => {
    const all = Object.assign({}, values, ...(paged.args.required_filters || []));
    return JSON.stringify([
      offered.flatMap(([key]) => [all[key], all[`${key}_end`]].map((one) => String(one ?? ''))),
      range,
    ]);
  };
  // As after the first end of a range.
  if (asked(filters, date) === asked(paged.filters, paged.date)) return;
  Object.assign(paged, { filters, date });
  paged.changeUrlHash();
  paged.rerender();
}

/** On a phone the bar is folded away behind this button. */
export function filtersToggle({ frame, filter_container }: Loader): JQuery | undefined {
  if (!filter_container?.find('.qable-filter-entry:not(.force-hide)').length) return undefined;
  frame.addClass('filters-folded');
  const toggle = btn(
    'button-white kesto-qable-filters-toggle',
    [icon('ion-funnel'), `<span>${label('filter')}</span>`],
    () => {
      const isOpen = !frame.toggleClass('filters-folded').hasClass('filters-folded');
      toggle.attr('aria-expanded', String(isOpen)).trigger('focus');
      // The button stays in view above a long list; the bar doesn't.
      if (isOpen) frame.children('.kesto-qable-filter-container')[0].scrollIntoView({ block: 'end' });
    },
  );
  // The search gives its room back when it loses the focus, and the button would slip away under the finger.
  toggle.on('mousedown', (event) => event.preventDefault());
  return toggle.attr({ 'aria-expanded': 'false', 'aria-label': label('filter') });
}
