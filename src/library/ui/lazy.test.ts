import { beforeEach, expect, test, vi } from 'vitest';

const spinners = () => $('.lazy-load').length;

beforeEach(() => {
  document.body.innerHTML = '<div id="list"></div><div id="copy"></div>';
});

test('windows move on after each load, and no two loads run at once', () => {
  const pager = new vrel.lazy('#list', 'scrollHeight');
  const remote = vi.fn();
  pager.setCallback('remote', remote);
  pager.setListener('#copy', '#copy', 100);
  pager.setPage(3);
  pager.run(true);
  $('#list').trigger('scroll');
  pager.load();
  expect([remote.mock.calls.length, spinners()]).toEqual([1, 2]);
  pager.setDistance(20);
  pager.setState('next');
  expect([pager.pagination[3].startAt, pager.pagination[3].endAt, spinners()]).toEqual([50, 70, 0]);

  $('#copy').trigger('scroll');
  pager.setState('ready');
  expect([remote.mock.calls.length, pager.pagination[3].endAt]).toEqual([2, 70]);
  pager.setPage(4);
  pager.setPage(3);
  expect(pager.pagination[3].endAt).toBe(70);

  pager.setState('stop');
  pager.run();
  $('#list').trigger('scroll');
  expect(remote).toHaveBeenCalledTimes(2);
  $('#copy').trigger('scroll');
  expect(remote).toHaveBeenCalledTimes(3);
});

test('what the device has is shown at once, and conditions decide', () => {
  const pager = new vrel.lazy('#list', '#list', 0);
  const local = vi.fn();
  pager.setPage(0);
  pager.setCallback('local', local);
  pager.setCondition('local', () => true);
  pager.setCondition('scroll', ({ endAt }) => endAt < 100);
  pager.run(true);
  expect([pager.pagination[0].endAt, pager.state]).toEqual([100, 'ready']);
  $('#list').trigger('scroll');
  expect(local).toHaveBeenCalledTimes(1);

  const seen: unknown[] = [];
  pager.setCondition('stop', ({ keyLength }) => seen.push(keyLength));
  pager.setCrawler('keyLength', () => 7);
  pager.crawl();
  pager.crawl();
  expect(seen).toEqual([0, 7]);
});
