import { beforeEach, expect, test, vi } from 'vitest';

const { helpers } = vrel.custom_modules;
const sent = () => JSON.parse(JSON.stringify(kesto_get_global_variable('GC-DATA')));

beforeEach(() => {
  kesto_reset_global_variable('GC-DATA');
  globalThis.$PARAMETERS = undefined;
});

test('parameters are read one by one, however they are written, and those of a view win', () => {
  history.replaceState(null, '', '/?dish=Fish%20%26%20Chips&sum=a=b&off=100%&table=4#top');
  $PARAMETERS = { table: 7 };
  expect(helpers.getAllUrlParameters()).toEqual({ dish: 'Fish & Chips', sum: 'a=b', off: '100%', table: 7 });
});

test('the servers are told parameters and passed variables, but nothing that logs somebody in', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vrel.custom_modules.system_variables = {
    sum: { eval: '1 + 2', pass: '1' },
    kept: { eval: '4' },
    broken: { eval: 'nobody.knows', pass: true },
    gone: null as any,
  };
  history.replaceState(null, '', '/?table=4&p=secret&las=secret');
  helpers.SetGCData();
  expect(sent()).toEqual({ URI: { table: '4' }, SYS: { sum: 3 } });

  history.replaceState(null, '', '/');
  $PARAMETERS = { p: 'page 2' };
  helpers.SetGCData();
  expect(sent().URI).toEqual({ table: '4', p: 'page 2' });
});

test('results are merged in, and dropped by flow or by workflow', () => {
  helpers.RemoveFromGCData(49, 491);
  expect(window.$KESTO_GLOBALS).toEqual({});

  helpers.PushToGCData(49, 491, { name: 'Ann', room: 4 });
  helpers.PushToGCData(49, 491, { name: 'Ben' });
  helpers.PushToGCData(49, 492, 'signed');
  helpers.PushToGCData(50, 501, 'sent');
  helpers.RemoveFromGCData(49, 492);
  helpers.ResetGCData(50, '');
  expect(sent()).toEqual({ 49: { 491: { name: 'Ben', room: 4 } } });
});
