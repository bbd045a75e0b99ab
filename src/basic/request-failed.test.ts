import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../journeys/support/unit/fake-servers';
import { runningApp } from '../../journeys/support/unit/running-app';

let popups: ReturnType<typeof runningApp>;
beforeEach(() => {
  vi.useFakeTimers();
  popups = runningApp();
  return () => vi.useRealTimers();
});
const settle = () => vi.advanceTimersByTimeAsync(0);
const CLOUD = 'http://demo.vrelhaven.example/api/Order/Send';

test('two failures in a row are both shown, and one report is sent', async () => {
  const calls = fakeServers(({ url }) => (url.includes('Order') ? [400, { error: 'Sold out' }] : [200]));
  const reports = () => calls.filter(({ url }) => url.includes('ErrorHandler'));
  vrel.query('Order/Send');
  await settle();
  vrel.query('Order/Send');
  await settle();
  expect(popups.unknown_error.mock.calls).toEqual(Array(2).fill(['Sold out', true]));
  expect(reports()).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(10000);
  vrel.query('Order/Send');
  await settle();
  expect(reports()).toHaveLength(2);
});

test('the same without any answer: each is told, and one message is there to close', async () => {
  const calls = fakeServers(() => undefined);
  vrel.query('Order/Send');
  await settle();
  vrel.query('Order/Send');
  await settle();
  expect(popups.no_internet).toHaveBeenCalledTimes(2);
  expect($('.popup-classic')).toHaveLength(1);
  expect(calls).toHaveLength(3);
});

test.each<[why: string, body: object, shown: string]>([
  ['a text or its key', { error: 'sold_out' }, 'sold_out'],
  ['words of the database', { error: 'SQLSTATE[42]: {x}' }, 'unknown_error'],
  ['a text for each language', { error: '{"en":"Closed","de":"Zu"}' }, 'Closed'],
])('the server says %s', async (_why, body, shown) => {
  fakeServers(() => [400, body]);
  const dialogs = [vrel.modal.new('Sending'), vrel.modal.new('Basket')];
  dialogs[0].attr('vrel-modal-please-wait-loader', 1);
  $.ajax(CLOUD);
  await vi.advanceTimersByTimeAsync(1000);
  expect(popups.unknown_error).toHaveBeenCalledWith(shown, true);
  expect(dialogs.map(([dialog]) => dialog.isConnected)).toEqual([false, true]);
});

test('content that changed meanwhile asks to start the step again', async () => {
  fakeServers(() => [409, { error: 'changed', errno: '409' }]);
  vrel.modal.new('Basket');
  $.ajax(CLOUD);
  await settle();
  const [title, text, isCancellable, [close]] = popups.classic.mock.calls[0];
  expect([title, text, isCancellable]).toEqual(['Content changed', label('409_error_text'), false]);
  close.trigger('click');
  expect($('.vrelModal, .popup-classic')).toHaveLength(0);
});

test.each([
  [CLOUD, 1],
  ['http://demo.vrelhaven.example/api/Polling/Poll', 0],
  ['https://maps.example.com/weather', 0],
  ['https://www.vrelhaven.example/about', 0],
])('no answer from %s: %i popups', async (url, count) => {
  fakeServers(() => undefined);
  $.ajax(url);
  await settle();
  expect(popups.no_internet).toHaveBeenCalledTimes(count);
});

test('whoever reports a failure itself has dealt with it', async () => {
  fakeServers(() => undefined);
  $.ajax(CLOUD).fail(() => vrel.errorHandler.set('getContent', '', 0, ''));
  await settle();
  expect(popups.no_internet).not.toHaveBeenCalled();
});

test('a report says what was asked, and no secret', async () => {
  const calls = fakeServers(({ url }) => [500, { echo: { token: 'T' }, text: url }]);
  const data = {
    name: 'Mira',
    note: '4111 1111 1111 1111',
    pass: 'T',
    card: { cc_no: 'T' },
    form: JSON.stringify({ deep: [{ Password: 'T' }], a: 1 }),
  };
  $.ajax({
    url: `${CLOUD}?key=T&id=5&p=T&las=T&lac=T`,
    method: 'POST',
    data,
    headers: { 'x-kesto-token1': 'T' },
    errorCallbackSet: true,
  });
  await settle();
  const { error_file, error_message, domain } = calls[1].fields;
  expect(domain).toBe('demo');
  expect(error_file).toContain('name=Mira');
  expect(error_file).toContain('"status":500');
  expect(error_message).toContain('id=5');
  expect(`${error_file}${error_message}`.match(/["=]T\b|%22T|1111/g)).toBe(null);
});

test('the reply of a token endpoint stays out of reports altogether', async () => {
  const calls = fakeServers(() => [500, 'fresh-and-secret']);
  $.ajax({ url: 'http://demo.vrelhaven.example/api/token/get', errorCallbackSet: true });
  await settle();
  expect(JSON.stringify(calls[1].fields)).not.toContain('fresh-and-secret');
});
