import { expect, test, vi } from 'vitest';
import { requestsModule, startStation } from '../../../../journeys/support/unit/station-frame';

const { station } = vrel.platforms;
const module = (more: object = {}) => ({ dashboard: true, init: vi.fn(), ...more });
const button = (key: string) => $(`.station-head-btn[data-key="${key}"]`);
const opened = () => $('#zurich-1').attr('data-module-id');
const state = (key: string) => [button(key).attr('data-amount'), button(key).hasClass('new-amount')];

/** A module whose counter the test answers. */
function counted(more: object = {}) {
  const questions: ((amount: unknown, reopens?: boolean) => void)[] = [];
  return requestsModule({ questions, dashboardGetter: (answer: any) => questions.push(answer), ...more });
}

test('the well-known modules stand first, and only those of this view are there', () => {
  startStation({
    spa: module({ dashboard: ['default'] }),
    till: module({ dashboard: ['shop'] }),
    hidden: module({ dashboard: false }),
    finished: module(),
    requests: requestsModule(),
  });
  const keys = $('.station-head-btn').map((_index, { dataset }) => dataset.key ?? dataset.spoken);
  expect(keys.get()).toEqual(['menu', 'requests', 'finished', 'spa', 'settings', 'reload']);
});

test.each([
  ['', '', 'requests'],
  ['', 'spa', 'spa'],
  ['', 'gone', 'requests'],
  ['?dash=calendar', 'spa', 'calendar'],
  ['?dash', 'spa', 'requests'],
  ['?dash="]', 'spa', 'requests'],
  ['?s-a-c-n=booking', 'spa', 'calendar'],
  ['?s-a-c-n=order', 'spa', 'requests'],
])('at "%s", with "%s" open last, the dashboard begins with %s', (query, last, first) => {
  history.replaceState(null, '', `/${query}`);
  vrel.storage.set('localUser.dashboard_clicked', last);
  startStation({ requests: requestsModule(), spa: module(), calendar: module() });
  expect(opened()).toBe(first);
});

test.each([
  ['?dash=requests&darida=abc', ''],
  ['?dash=requests', 'abc'],
  ['?sales_id=5', ''],
])('%s, with the stored token "%s", shows the module without the bar', (query, token) => {
  history.replaceState(null, '', `/${query}`);
  vrel.storage.set('darida', token);
  startStation({ requests: requestsModule() });
  vrel.storage.delete('darida');
  expect([$('#zurich-0').hasClass('displayNone'), opened()]).toEqual([true, 'requests']);
});

test('news keep their mark until their own module is opened, also over a new bar', () => {
  const [tasks, chats] = [counted(), counted()];
  startStation({ requests: requestsModule(), tasks, chats });
  tasks.questions[0]('10');
  chats.questions[0](9);
  button('chats').trigger('click');
  expect([...state('tasks'), ...state('chats')]).toEqual(['9+', true, '9', false]);

  button('requests').trigger('click');
  station.helpers.clickModule('dashboard');
  tasks.questions[1](10);
  chats.questions[1]('9');
  expect([...state('tasks'), ...state('chats')]).toEqual(['9+', true, '9', false]);
});

test('each counter is asked once a minute, whether it answers or throws, and a late answer does not count', () => {
  const requests = counted();
  const broken = vi.fn(() => {
    throw new Error('broken');
  });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  startStation({ requests, chats: module({ dashboardGetter: broken }) });
  station.helpers.clickModule('dashboard');
  vi.advanceTimersByTime(120_000);
  expect([requests.questions.length, broken.mock.calls.length, opened()]).toEqual([4, 4, 'requests']);
  requests.questions[3](2);
  requests.questions[2](7);
  expect(state('requests')[0]).toBe('2');
});

test('the open module is opened anew only when its counter asks for that', () => {
  const requests = counted();
  startStation({ requests });
  const [answer] = requests.questions;
  answer(3);
  button('requests').trigger('click');
  answer(3, true);
  expect(requests.init).toHaveBeenCalledOnce();
  answer(4, true);
  expect(requests.init).toHaveBeenCalledTimes(2);
  expect([...state('requests'), vrel.storage.get('dashboard-counter.requests')]).toEqual(['4', false, '3']);
});

test('the reload button rests for six seconds', () => {
  const { rerender } = startStation({ requests: requestsModule() });
  const reload = $('[data-spoken="reload"]').trigger('click');
  expect([rerender.mock.calls.length, reload.hasClass('disabled')]).toEqual([2, true]);
  vi.advanceTimersByTime(6000);
  expect(reload.hasClass('disabled')).toBe(false);
});
