import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const { containerWithNavigation, div, menu, nav, toggleNav, wizardNavigation } = vrel.ele;

beforeEach(() => {
  vi.stubGlobal('$openedToggleNavs', undefined);
});
afterEach(() => {
  menu.closeAll();
  vi.unstubAllGlobals();
});

test('there is one panel at each edge, and closing it tells its owner', () => {
  const [onLeft, onRight] = [vi.fn<() => void>(), vi.fn<() => void>()];
  const right = menu.right(onRight, false, true);
  expect(menu.right(null, false, true)[0]).toBe(right[0]);
  expect($('.kesto-menu-overlay')).toHaveLength(1);

  menu.left(onLeft).find('[aria-label=Close]').trigger('click');
  expect($('.kesto-menu.left')).toHaveLength(0);
  expect($('.kesto-menu-overlay')).toHaveLength(1);
  $('.kesto-menu-overlay').trigger('click');
  expect($('.kesto-menu, .kesto-menu-overlay')).toHaveLength(0);
  expect([onLeft.mock.calls.length, onRight.mock.calls.length]).toEqual([1, 1]);

  menu.left(onLeft, false, true);
  menu.closeAll();
  expect($('.kesto-menu, .kesto-menu-overlay')).toHaveLength(0);
  expect(onLeft).toHaveBeenCalledTimes(1);
});

test('a panel takes the focus and gives it back', () => {
  const before = $('<button>').appendTo(document.body).trigger('focus');
  const panel = menu.right();
  expect(document.activeElement).toBe(panel[0]);
  panel.trigger($.Event('keydown', { key: 'Escape' }));
  expect(document.activeElement).toBe(before[0]);
});

test('entries draw into the content column, and the chosen one is marked', () => {
  const kept = vi.fn();
  const screen = containerWithNavigation({
    head: { type: 'title', title: 'save' },
    general: { type: 'entry', title: 'General', active: true, click: (place) => place.append('general') },
    languages: { type: 'entry', label: { en: 'Languages' }, keepContainer: true, clickFunction: kept },
    hidden: { type: 'entry', title: 'Hidden', condition: () => 1 },
    staff: { icon: 'ion-person', title: 'Staff', click: (place) => place.append('staff') },
    more: () => [{ type: 'entry', title: 'More' }, div('ready', 'Ready')],
  });
  const [column, content] = [screen.children('.c-sidebar'), screen.children('.c-content')];
  expect(
    column
      .children()
      .get()
      .map((entry) => entry.textContent),
  ).toEqual(['Save', 'General', 'Languages', 'Staff', 'More', 'Ready']);
  column.find('[data-id=general]').trigger('click');
  column.find('[data-id=languages]').trigger('click');
  expect(kept.mock.lastCall?.[0][0]).toBe(content[0]);
  expect(content.text()).toBe('general');
  expect(column.find('.entry.active').text()).toBe('Languages');
  column.find('.kesto-ele-box').trigger('click');
  expect(content.text()).toBe('staff');
});

test('a ready section or row also works in the column, which shows a copy of it', () => {
  const row = nav('ion-eye', 'Show', 'eye', '', false, {}, '', true, 'ion-lock');
  const column = containerWithNavigation([toggleNav('ion-fork', 'A'), row]).children('.c-sidebar');
  column.find('.title, .kesto-nav').trigger('click');
  expect([column.children('.active').text(), column.find('.ion-lock').length]).toEqual(['A', 1]);
});

test('on phones the entries come in a panel, which knows the chosen one', () => {
  const open = vi.fn(() => $('.kesto-menu').length);
  const screen = containerWithNavigation([
    null as any, // left out by a condition
    { type: 'entry', title: 'One', active: true, click: open },
    { type: 'entry', title: 'Two', click: open },
  ]);
  const openPanel = () => screen.find('.mobile-head i').trigger('click') && $('.kesto-menu .entry');
  openPanel().last().trigger('click');
  expect(open.mock.results).toEqual([{ type: 'return', value: 0 }]);
  expect(openPanel().filter('.active').text()).toBe('Two');
});

test('a section closes its neighbours, and is open again when it is drawn anew', () => {
  const draw = () => div('', [toggleNav('ion-fork', 'A', '', '', 0, 'a'), toggleNav('ion-fork', 'B', '', '', 0, 0)]);
  const list = draw();
  const titles = list.find('.title');
  titles.first().trigger('click');
  titles.last().trigger('click');
  expect(list.children('.active').attr('data-id')).toBe('0');
  expect(draw().children('.active').attr('data-id')).toBe('0');
  titles.last().trigger('click');
  expect(draw().children('.active')).toHaveLength(0);
  expect(toggleNav('ion-fork', 'C', '', '', true).find('.title').trigger('click').parent().hasClass('active')).toBe(
    true,
  );
});

test('an entry swaps its icon with each click', () => {
  const entry = nav('ion-eye', 'Show', 'eye', '', false, {}, '', true, 'ion-lock', true);
  expect(entry.find('i').attr('class')).toBe('fleft inline-block ion-lock');
  expect(entry.trigger('click').find('i').is('.ion-eye:not(.ion-lock)')).toBe(true);
});

test('a step bar marks the step that one is at, and its line ends at the last', () => {
  const [click, hidden] = [vi.fn(), { icon: '', title: 'Hidden', condition: () => false }];
  const steps = [
    { icon: '', title: 'Basket', click },
    { icon: '', title: 'Address' },
    { icon: '', title: 'Card' },
    hidden,
  ];
  const bar = wizardNavigation(steps, '1').children();
  expect(bar.filter('.active').text()).toBe('Address');
  expect(bar.filter('.no-line').text()).toBe('Card');
  bar.first().trigger('click');
  expect(click).toHaveBeenCalledWith();
});

test('the web site offers a trial only to strangers', () => {
  const titles = () => {
    menu.closeAll();
    const panel = menu.templates.websiteMobile([{ type: 'title', title: 'More' }, { title: { en: 'Prices' } }], 'Bye');
    return panel.children('.kesto-block, .kesto-ele-icon-title').text();
  };
  expect(titles()).toBe('MorePricesBye');
  vi.stubGlobal('$isLoggedIn', false);
  expect(titles()).toBe('MorePricesTry for freeBye');
});

test('the header has one place for its icons, and one mark', () => {
  const bar = div('', [div('entry', div('button-header-border fw-600')), div('entry', div())]).attr(
    'id',
    'kesto-header',
  );
  vrel.header.active_header = bar;
  const onClick = vi.fn();
  const mark = vrel.header.new_icon('ion-gear-a', onClick).trigger('click');
  vrel.header.new_icon('ion-flag', onClick);
  expect(onClick.mock.lastCall?.[0][0]).toBe(mark[0]);
  expect(bar.children('.icons').children()).toHaveLength(2);
  vrel.header.activate(bar.children().eq(1));
  expect(bar.find('.button-header-border.fw-600').parent().index()).toBe(1);
});
