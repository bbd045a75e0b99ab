import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../journeys/support/unit/fake-servers';
import { inTheKitchen, orderRows } from '../../journeys/support/unit/order-rows';
import { clearTables, fakeTables, pagedTable } from '../../journeys/support/unit/paged-tables';
import { startStation } from '../../journeys/support/unit/station-frame';
import { loginAction } from '../deferred/accounts/modal/login';
import { registerPage } from '../deferred/accounts/modal/register';
import { passwordStep } from '../deferred/accounts/modal/register/password-step';
import { localCacheStore } from '../library/content/cache/local-cache';
import { writeCustomColours } from '../library/content/colour-sheet/custom-colours';

const { station } = vrel.platforms;

const fails = (): never => {
  throw new Error('The plug-in fails.');
};
const words = () => $(document.body).text().replace(/\s+/g, ' ');
const account = (): any => ({ container: $('<div>').appendTo(document.body), pages: { login: () => 'login' } });

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vrel.modal.closeAll();
  document.body.replaceChildren();
});

/** What a plug-in brings that fails, the work that it is a part of, and what must be there all the same. */
test.each<[what: string, work: () => unknown, left: unknown]>([
  [
    'an entry of the settings menu',
    () => {
      startStation();
      const entry = { icon: '', title: 'Till', text: '', click: fails, condition: fails };
      kesto_register_station_settings_button('till', entry);
      station.forms.settings();
      return words();
    },
    expect.stringContaining('Synchronize'),
  ],
  [
    "a module's listener",
    () => {
      const spa = { dashboard: true, listeners: [fails], init: vi.fn() };
      startStation({ spa });
      $('[data-key="spa"]').trigger('click');
      return spa.init.mock.calls.length;
    },
    1,
  ],
  [
    'the label of an action',
    () => {
      startStation();
      const action = (button_label: any) => ({ type: 'link', link: '', button_label });
      station.forms.notes = { default: { workflows: { click: [action(fails), action('Print')] } } };
      station.workflows.hasWorkflow('notes', 'default', '', 'click');
      return [$('.workflow-action').length, words()];
    },
    [2, expect.stringContaining('Print')],
  ],
  [
    "the condition of a table's filter or button",
    async () => {
      vi.useFakeTimers();
      fakeTables(1);
      const filters = {
        level: { type: 'text', label: 'Level', condition: fails },
        name: { type: 'text', label: 'Name' },
      };
      const top_buttons = [{ title: 'Till', condition: fails }, { title: 'Print' }];
      const paged = await pagedTable({ filters, top_buttons });
      const left = [paged.frame.find('.kesto-qable-top-buttons').text(), paged.rows().length];
      clearTables();
      vi.useRealTimers();
      return left;
    },
    ['Print', 1],
  ],
  [
    'a way to sign in',
    () => {
      kesto_register_login_action('club', fails);
      const own = account();
      const login = vi.fn();
      loginAction({ ...own, pages: { login } });
      return login.mock.calls.length;
    },
    1,
  ],
  [
    'a registration form',
    () => {
      kesto_register_own_register_form('club', fails, () => true);
      registerPage(account());
      window.$KESTO_REGISTER_OWN_REGISTER_FORM = {};
      return $('[name="email"]').length;
    },
    1,
  ],
  [
    'a field of the registration',
    () => {
      kesto_register_bottom_bar_register_form('shoe', () => {}, fails);
      (kesto_register_bottom_bar_register_form as (name: string) => void)('hat');
      kesto_register_bottom_bar_register_form(
        'club',
        () => {},
        () => 42,
      );
      const step = passwordStep();
      $(document.body).append(step.blocks);
      $('[name="password"]').val('123456');
      $(':checkbox').prop('checked', true);
      const next = vi.fn();
      step.read(next);
      return next.mock.lastCall;
    },
    ['123456', { club: 42 }],
  ],
  [
    'an entry of the bottom bar',
    () => {
      Object.assign(vrel.play.templates.bars, { till: fails });
      kesto_extend_template('mobile', 'bars', 'print', (bar) => bar.append('Print'));
      return vrel.play.bar($('<div>').appendTo(document.body))?.text();
    },
    expect.stringContaining('Print'),
  ],
  [
    'a colour without an attribute',
    () => {
      kesto_register_custom_color('till', '.till', '', undefined as any);
      kesto_register_custom_color('print', '.print', '', 'color');
      return writeCustomColours({ till: 'red', print: 'blue' });
    },
    ['.print{ color: blue }'],
  ],
  [
    'a repeating task that is none',
    () => {
      const exec = vi.fn();
      Object.assign(vrel.app.steps.intervals, { till: null, print: { timer: 1000, immediate: true, exec } });
      vrel.app.steps.setIntervals();
      return exec.mock.calls.length;
    },
    1,
  ],
])('%s fails, and costs only itself', async (_what, work, left) => expect(await work()).toEqual(left));

/** A list with a gap before and behind the entry that must show all the same. */
const withGaps = <Entry>(entry: Entry): any => ({ before: undefined, print: entry, behind: null });
const registered = (name: string, entry: unknown): void => void Object.assign(window, { [name]: withGaps(entry) });

test.each<[list: string, work: () => unknown, left: unknown]>([
  [
    'what a station is made of',
    () => {
      const click = vi.fn();
      const print = {
        dashboard: true,
        init() {},
        listeners: withGaps(click),
        buttons: withGaps({ text: 'Print', click }),
      };
      Object.assign(station.permissions, withGaps({ link: '', icon: '' }));
      Object.assign(station.forms, withGaps({}));
      Object.assign(station.views.default.sidebar_menu, withGaps({ text: 'Rota' }));
      app.station_perms = { before: 1, print: 1, behind: 1 };
      startStation(withGaps(print));
      $('[data-key="print"]').trigger('click');
      for (const table of [station.permissions, station.forms, station.views.default.sidebar_menu] as object[])
        for (const key of Object.keys(withGaps(0))) delete (table as any)[key];
      return [click.mock.calls.length, $('.zurich-block').text().includes('Print'), $('#kesto-sidebar .subtop').length];
    },
    [1, true, 4],
  ],
  [
    "a station's entries and workflows",
    () => {
      startStation();
      const heard = vi.fn();
      kesto_register_station_workflow_callback('tell', heard);
      const form = {
        view: 'table',
        cols: withGaps({ type: 'text' }),
        btns: withGaps({ label: 'Print' }),
        query: withGaps({ print: 'A' }),
        workflows: { click: Object.values(withGaps({ type: 'callback', callback: 'tell' })) },
      };
      station.forms.notes = { default: form };
      station.example_data.notes = { a: { print: 'A' } };
      const entry = station.helpers.modules.entry.new('notes', 'default', 'a').appendTo(document.body);
      vrel.react.react($(document.body));
      entry.find('.kesto-btn').trigger('click');
      return [entry.text(), heard.mock.calls.length];
    },
    ['APrint ', 1],
  ],
  [
    "a table's buttons, columns, filters and figures",
    async () => {
      vi.useFakeTimers();
      fakeTables(2);
      registered('$KESTO_REGISTER_QABLE_STATISTIC', { title: 'Tips', icon: '' });
      const button = withGaps({ label: 'Print', title: 'Print' });
      const paged = await pagedTable({
        filters: withGaps({ type: 'text', label: 'Name' }),
        buttons: button,
        top_buttons: button,
        checkable_buttons: button,
      });
      const left = [paged.frame.text().match(/Print/g)?.length, paged.rows().length];
      clearTables();
      vi.useRealTimers();
      return left;
    },
    [4, 2],
  ],
  [
    "the buttons of an order's lines, and beside it",
    async () => {
      inTheKitchen();
      const orders = orderRows({});
      fakeServers(() => [200, { result: { orders } }]);
      registered('$KESTO_REGISTER_STATION_ORDER_NEXT_BUTTON', { button: () => $('<a>Print</a>') });
      registered('$KESTO_REGISTER_STATION_ON_LOAD_ORDER', (...[, , container]: JQuery[]) => container.append('Print'));
      const buttons = withGaps({ title: 'Print', click() {} });
      vrel.station.actions.displayOrder(orders, $(document.body), false, '', '', buttons, {});
      await vi.waitFor(() => expect($('[data-amount]')).toHaveLength(1));
      return words().match(/Print/g)?.length;
    },
    3,
  ],
  [
    'the entities of the content',
    () => {
      vi.spyOn(vrel.platforms.mobile.modules.content, 'show').mockImplementation(() => {});
      vi.spyOn(language, 'autoSet').mockImplementation(() => {});
      registered('$KESTO_REGISTER_ENTITY', { scope: 'localCache', entity: 'articles', alias: 'a' });
      vrel.public.show({ a: { 1: { id: 1 } } });
      const shown = localCache.articles?.[1];
      localCacheStore.init({ a: { 2: { id: 2 } } });
      return [shown, localCache.articles?.[2]];
    },
    [expect.objectContaining({ id: 1 }), expect.objectContaining({ id: 2 })],
  ],
  [
    'the order rules',
    () => {
      registered('$KESTO_REGISTER_ORDER_RULE_MODIFICATION', { fn: () => ({ out: [{ cash: 1 }] }) });
      return vrel.rules.getRules(5);
    },
    [{ cash: 1 }],
  ],
  [
    'the colours',
    () => {
      registered('$KESTO_REGISTER_CUSTOM_COLOR', { key: 'a', mobileSelectors: '.a', cssAttributes: 'color' });
      return writeCustomColours({ a: 'blue' });
    },
    ['.a{ color: blue }'],
  ],
  [
    'the registration forms',
    () => {
      registered('$KESTO_REGISTER_OWN_REGISTER_FORM', {
        fn: () => $(document.body).text('Club'),
        condition: () => true,
      });
      registerPage(account());
      return words();
    },
    'Club',
  ],
])('an entry that is missing costs only itself, and is named: %s', async (_list, work, left) => {
  expect(await work()).toEqual(left);
  for (const key of ['before', 'behind'])
    expect(console.error).toHaveBeenCalledWith(expect.stringContaining(`"${key}"`), expect.anything());
});
