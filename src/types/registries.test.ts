import { beforeEach, expect, test, vi } from 'vitest';
import { formOf } from '../../journeys/support/unit/forms';
import { clearTables, fakeTables, pagedTable } from '../../journeys/support/unit/paged-tables';
import { startStation } from '../../journeys/support/unit/station-frame';
import { loginAction } from '../deferred/accounts/modal/login';
import { registerPage } from '../deferred/accounts/modal/register';
import { passwordStep } from '../deferred/accounts/modal/register/password-step';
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
    'the test of a value',
    () => {
      kesto_register_form_validation('even', { validate: fails, text: 'Odd' });
      return formOf({ seats: { validate: 'even' } }, { data: { seats: '3' } }).values();
    },
    { seats: '3' },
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
    ['.print { color:blue }'],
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
