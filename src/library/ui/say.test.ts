import { expect, test, vi } from 'vitest';

test('changes are said one after the other in a region that lasts, and go again', () => {
  vi.useFakeTimers();
  const attach = vi.spyOn(Element.prototype, 'attachShadow');
  const said = () => attach.mock.results.map(({ value }) => value.textContent);
  vrel.say('Added');
  const region = $('body > [role=status]');
  expect([region.length, said()]).toEqual([1, ['']]);
  vi.advanceTimersByTime(100);
  vrel.say('A-7: <b>Running');
  vi.advanceTimersByTime(100);
  expect(said()).toEqual(['AddedA-7: <b>Running']);
  vi.advanceTimersByTime(5000);
  expect([$('body > [role=status]')[0], said()]).toEqual([region[0], ['']]);
});
