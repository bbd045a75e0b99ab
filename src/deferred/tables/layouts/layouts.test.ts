import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import { Renderer } from '../renderer';

const KEY = 'Kesto-Customized-RFTs';
const structure = {
  a: { qable: 1 },
  b: { qable: 1 },
  inset: { qable: 1, qable_put: 'a' },
  extra: { qable_optional: 1 },
};

/** Without layouts the server fails. `none` is its answer when nothing was ever stored. */
async function draw(layouts?: object | string, none?: unknown) {
  window.innerWidth = 1280;
  const text = () => (typeof layouts === 'string' ? layouts : JSON.stringify(layouts));
  const calls = fakeServers(({ url }) =>
    layouts || !url.endsWith('Meta/Get') ? [200, none ?? { [KEY]: text() }] : [500, {}],
  );
  const look = { id: 'sales', customizable: '1', 'overflow-y': false };
  const table = new Renderer($('<div>').appendTo('body'), '', '', '', '', '', true, '', '', look);
  table.reload = () => table.createHeader(structure);
  await new Promise<void>((ready) => table.whenReady(ready));
  table.reload();
  const saves = () => calls.filter(({ url }) => url.endsWith('RFTs/Set')).map(({ fields }) => JSON.parse(fields.data));
  return { table, saves };
}

const titles = (): string => [...$('.kesto-qable-head > [data-col]')].map(({ dataset }) => dataset.col).join();
const click = (selector: string): void => $(selector)[0].click();

afterEach(() => {
  vrel.modal.closeAll();
  $(document.body).empty();
  globalThis.$usermeta = undefined;
});

test.each([
  [{ sales: { sort: ['b', 'gone'], minus: [] } }, 'b,a'],
  [{ sales: { minus: { b: true }, plus: { extra: true }, putRemoved: { inset: true } } }, 'a,inset,extra'],
  // Its host is hidden, the column itself is not.
  [{ sales: { minus: { a: true } } }, 'b,inset'],
  [{ other: { minus: { a: true } } }, 'a,b'],
  ['no JSON', 'a,b'],
])('the stored layouts %j give the columns %s', async (layouts, columns) => {
  await draw(layouts);
  expect(titles()).toBe(columns);
});

test('each change in the dialog shows at once, and is saved beside the layouts of other tables', async () => {
  const other = { minus: { x: true } };
  const stored = { other: {}, sales: { minus: [], sort: ['a'] } };
  const { table, saves } = await draw(stored);
  // Meanwhile, on another device.
  Object.assign(stored, { other, sales: { sort: ['b'] } });
  $('.btns .customize').trigger('focus').trigger('click');
  await expect.poll(() => globalThis.$usermeta?.[KEY]).toContain('x');
  for (const control of ['[data-key="b"] input', '[data-key="extra"] input', 'a[data-key="inset"]']) click(control);
  expect(titles()).toBe('a,inset,extra');

  click('.entry[data-id="Resizer"]');
  click('.vrelModal [data-key="a"]');
  click('.kesto-column-width-steps > :last-child');
  click('.kesto-column-width-buttons > .button-green');
  expect(table.container.find('[data-col="a"]').width()).toBe(174);

  click('.entry[data-id="Enabler"]');
  click('.kesto-qable-rft-customizer-head > a');
  const sales = { minus: {}, plus: {}, putRemoved: {}, sizes: { a: '1-5' }, sort: ['a'] };
  expect([titles(), saves().pop()]).toEqual(['a,b', { other, sales }]);
  click('.vrelModal .cancel');
  expect($(':focus').is('.btns .customize')).toBe(true);
});

test.each([
  ['a failure', undefined],
  ['a list that is no record', ['Busy']],
])('after %s a table is drawn, but no layout can be saved over the stored ones', async (_what, answer) => {
  await draw(answer && {}, answer);
  click('.btns .customize');
  await expect.poll(() => document.body.textContent).toContain(label('unknown_error'));
  expect([titles(), $('.kesto-qable-rft-customizer').length]).toEqual(['a,b', 0]);
});

test('who has never stored anything can begin, also where servers send that as a list', async () => {
  await draw({}, []);
  click('.btns .customize');
  await expect.poll(() => $('.kesto-qable-rft-customizer').length).toBe(1);
});

test('the layouts are asked for beside the rows, which wait five seconds at most', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const rows = { sales: [{ 1: {} }, structure] };
  const calls = fakeServers(({ url }) => (url.endsWith('Meta/Get') ? null : [200, rows]));
  new vrel.qable.lazy({ id: 'sales', RFT: true, customizable: 1, container: $('<div>').appendTo('body') });
  expect(calls).toHaveLength(2);
  await vi.advanceTimersByTimeAsync(5000);
  expect(titles()).toBe('a,b');
});

test('a logout forgets the layouts', async () => {
  await draw({});
  login.logout(true);
  expect(globalThis.$usermeta).toBeUndefined();
});
