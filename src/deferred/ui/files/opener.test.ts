import { afterEach, expect, test, vi } from 'vitest';
import { fakeShell } from '../../../../journeys/support/unit/fake-shell';

const LINK = 'https://files.example/menu.PDF';
const STORED = 'https://firebasestorage.googleapis.com/o/uploads%2F';
const press = (words: string) =>
  $('.popup-classic .kesto-btn')
    .filter((_at, one) => $(one).text().includes(words))
    .trigger('click');

afterEach(() => vi.restoreAllMocks());

test.each([
  ['Menu 2024', LINK, /^menu_2024\.pdf$/],
  ['../Weine-für 2.', `${LINK}?v=1.2`, /^weine_fr_2\.pdf$/],
  ['', LINK, /^[a-z0-9]{15}\.pdf$/],
  ['Unused', `${STORED}a1-Z-Wine_List.pdf?alt=media`, /^Wine_List\.pdf$/],
  ['Older', `${STORED}a1.pdf?alt=media`, /^older\.pdf$/],
])('"%s" at %s is kept and opened as %s', (title, link, name) => {
  const shell = fakeShell();
  shell.network[link.split('?')[0]] = 'soup';
  vrel.plugins.fileOpener2(title, link);
  const [kept] = Object.keys(shell.files);
  expect(kept).toMatch(name);
  expect([shell.opened, $('.popup-classic').length]).toEqual([[[`file:///${kept}`, 'application/pdf']], 0]);
});

test.each([
  ['IOS', 'menu.pdf', 'vrel.filetransfer.actions.download', 'https://files.example/menu.pdf'],
  ['ANDROID', 'menu.odd', 'showOpenWithdialog', 'kesto-pdf-viewer?file=https%3A%2F%2Ffiles.example%2Fmenu.odd'],
])('on %s, %s fails in %s: that is reported, and it can be opened anyway', (platform, name, step, address) => {
  fakeShell().network['https://files.example/menu.odd'] = 'soup';
  const report = vi.spyOn(vrel.errorHandler, 'log').mockImplementation(() => {});
  const external = vi.fn();
  Object.assign(globalThis, { platform, external });
  vrel.plugins.fileOpener2('Menu', `https://files.example/${name}`);
  expect(report.mock.calls.map(([type]) => type)).toEqual([`fileOpener2: ${step} Error | ${platform}`]);
  expect($('.popup-classic .title').text()).toBe('Unknown error');
  press('Open anyway');
  expect([external.mock.calls[0][0], $('.popup-classic').length]).toEqual([expect.stringContaining(address), 0]);
});

test('a download shows how far it is, and opens nothing once it is cancelled', () => {
  const shell = fakeShell();
  shell.network[LINK] = 'soup';
  const { actions } = vrel.filetransfer;
  const { download } = actions;
  const held = vi.spyOn(actions, 'download').mockImplementation(() => {});
  vrel.plugins.fileOpener2('Menu', LINK);
  const [request] = held.mock.calls;
  for (const percent of [40, Number.NaN]) (request[5] as (percent: number) => void)(percent);
  expect($('.popup-classic .content').text()).toBe('40%');
  press('Cancel');
  download(...request);
  expect([Object.keys(shell.files), shell.opened]).toEqual([['menu.pdf'], []]);
});
