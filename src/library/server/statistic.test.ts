import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';

const { statistic } = vrel;
const sent = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  sent.mockClear();
  fakeServers(({ url, fields: { $store, TEMP, ...fields } }) => {
    sent(url.split('/api/')[1], fields);
    return [200];
  });
  return () => vi.useRealTimers();
});
const tapAt = (second: number, click: string) => {
  vi.setSystemTime(second * 1000);
  return statistic.add(click);
};

test('taps are sent together, and a single one waits for the next batch', () => {
  tapAt(100, 'a:a:501:more');
  vi.advanceTimersByTime(8000);
  expect(sent).not.toHaveBeenCalled();
  expect(vrel.cookie.get('vrel-sc')).toBe('["a:a:501"]');
  tapAt(120, 'a:c:5');
  tapAt(123, 'a:o:7');
  vi.advanceTimersByTime(7999);
  expect(sent).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(sent.mock.calls).toEqual([['Statistics/Add', { T: 'click', collect: '["a:a:501","a:c:5","a:o:7"]' }]]);
  expect(vrel.cookie.get('vrel-sc')).toBe('');
});

test('in a group each member is told of its own taps, also of a single one', () => {
  const calls = fakeServers();
  const visit = (host: string) => vrel.public.set_pApi_settings({ fqdn: host }, host);
  whitelabel = { connect: { type: 2 } };
  visit('harbour');
  tapAt(140, 'a:a:1');
  vi.advanceTimersByTime(5000);
  visit('bakery');
  tapAt(145, 'a:a:2');
  visit('group');
  vi.advanceTimersByTime(7999);
  expect(calls).toHaveLength(1);
  vi.advanceTimersByTime(1);
  expect(calls.map(({ headers, fields }) => [headers['x-qk-fqdn'], fields.collect])).toEqual([
    ['harbour', '["a:a:1"]'],
    ['bakery', '["a:a:2"]'],
  ]);
  whitelabel = {};
});

test('taps that come too fast do not count, however many there are', () => {
  expect([200, 201, 202, 204].map((second) => tapAt(second, 'a:a:1'))).toEqual([undefined, false, false, undefined]);
});

test('plug-ins count entries of their own types, together or at once', () => {
  statistic.schedule('view', { id: 1 });
  statistic.schedule('start', 'x');
  statistic.schedule('view', { id: 2 });
  statistic.push('once', 5, '1');
  statistic.push('often', 5);
  vi.advanceTimersByTime(8000);
  statistic.schedule('view', { id: 3 });
  vi.advanceTimersByTime(8000);
  const fields = sent.mock.calls.map(([, record]) => record).filter(({ T }) => T !== 'click');
  expect(fields).toEqual([
    { T: 'once', D: '5', U: '1' },
    { T: 'often', D: '5', U: '0' },
    { T: 'view', collect: '[{"id":1},{"id":2}]' },
    { T: 'start', collect: '["x"]' },
    { T: 'view', collect: '[{"id":3}]' },
  ]);
});
