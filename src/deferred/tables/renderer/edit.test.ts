import { afterEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import { openDialogs } from '../../../library/ui/modal/stack';
import type { TableLook } from '../definition';
import { Renderer } from '.';

declare let localCache: Record<string, any>;

const structure = {
  paid: { type: 'boolean', qable: 1, edit: 1 },
  note: { type: 'text', qable: 1, edit: 1, label: 'Note' },
};

function draw(verdict: object, look: TableLook = {}, column = {}) {
  const columns = { paid: { ...structure.paid, ...column }, note: { ...structure.note, ...column } };
  localCache = { sales: [{ 4: { paid: 0, note: 'old' }, 5: { paid: 0 } }, columns] };
  localForms = { sales: { opts: {}, struct: columns } };
  const calls = fakeServers(() => [200, verdict]);
  const onEdit = vi.fn();
  const table = new Renderer($('<div>').appendTo('body'), '', '', look.no_edit, '', onEdit, '', '', '', {
    pixel: 0,
    ...look,
  });
  table.ORM = 'sales';
  table.createHeader(columns);
  table.put(localCache.sales[0]);
  return {
    table,
    onEdit,
    saved: () => calls.filter(({ url }) => url.endsWith('Content/Set')).map(({ fields }) => fields.v),
  };
}

const cell = (key: string, id = 4): JQuery => $(`.kesto-qable-row[data-id="${id}"] [data-key="${key}"]`);
const seen = (): JQuery => openDialogs().filter('[aria-hidden="false"]');
const PATIENT = { timeout: 5000 };

afterEach(() => {
  vrel.modal.closeAll();
  $(document.body).empty();
});

test('a switch flips with one click, through a form that nobody sees', async () => {
  const { onEdit, saved } = draw({ validation: true, CHECK: true });
  cell('paid').trigger('click');
  expect([openDialogs().length, seen().length]).toEqual([1, 0]);
  await expect.poll(() => cell('paid').text(), PATIENT).toContain('Yes');
  expect([saved(), onEdit.mock.calls[0][1], openDialogs().length]).toEqual([['[{"paid":1}]'], { paid: 1 }, 0]);
});

test('switches that are clicked one after the other all flip, also in a dialog, which stays in reach', async () => {
  const { table, saved } = draw({ validation: true, CHECK: true });
  const around = vrel.modal.new('Order', table.container, true);
  for (const id of [4, 4, 5]) {
    cell('paid', id).trigger('click');
    expect([seen().is(around), seen().length, $('.vrelModal-overlay').next().is(around)]).toEqual([true, 1, true]);
  }
  await expect.poll(() => openDialogs().length, PATIENT).toBe(1);
  expect([saved().length, cell('paid', 4).text().trim(), cell('paid', 5).text().trim()]).toEqual([2, 'Yes', 'Yes']);
});

test.each(['closeLast', 'closeAll'] as const)(
  'a switch flips also when %s takes its table away at once',
  async (close) => {
    const { table, saved } = draw({ validation: true, CHECK: true });
    const around = vrel.modal.new('Order', table.container, true);
    cell('paid').trigger('click');
    vrel.modal[close]();
    expect(openDialogs().is(around)).toBe(false);
    await expect.poll(saved, PATIENT).toEqual(['[{"paid":1}]']);
  },
);

test('a plug-in that takes what a switch says may close its form, and no other dialog', async () => {
  const taken = vi.fn(() => vrel.modal.closeLast());
  const around = vrel.modal.new('Order', draw({}, { onEditCustomCallback: taken }).table.container, true);
  cell('paid').trigger('click');
  await expect.poll(() => taken.mock.calls.length, PATIENT).toBe(1);
  expect([openDialogs().length, openDialogs().is(around)]).toEqual([1, true]);
});

test.each([
  ['the form', { validate: 'never' }, 0],
  ['the server', {}, 1],
])('when %s refuses the flip, the form shows', async (_who, column, sent) => {
  kesto_register_form_validation('never', { validate: () => false, text: 'No' });
  const { saved } = draw({ validation: false }, {}, column);
  cell('paid').trigger('click');
  await expect.poll(() => openDialogs().filter('[data-orm-form]:not([data-closed-manually])').length, PATIENT).toBe(1);
  expect([saved().length, cell('paid').text().trim()]).toEqual([sent, 'No']);
});

test('the form has the one column, and its values may go to the owner of the table', () => {
  const onEditCustomCallback = vi.fn();
  const { saved } = draw({}, { onEditCustomCallback });
  cell('note').trigger('click');
  openDialogs().find('input').val('new');
  openDialogs().find('.createInsert').first().trigger('click');
  expect([onEditCustomCallback.mock.calls[0].slice(0, 2), saved()]).toEqual([['4', { note: 'new' }], []]);
});

test('a value that is drawn anew under its form has the focus back afterwards', () => {
  const { table } = draw({});
  cell('note').trigger('focus').trigger('click');
  table.drawn.redraw();
  vrel.modal.close(openDialogs());
  expect(document.activeElement).toBe(cell('note')[0]);
});

test.each([{ qable_to_button: 1 }, { hide: 1 }])('a value with %j is edited like any other', (column) => {
  draw({}, {}, column);
  cell('note').find('*').addBack().last().trigger('click');
  expect(openDialogs().find('.vrel-form-block:not(.force-hide) input').val()).toBe('old');
});

test('no form opens in a table without edits, behind a link, nor for a cell that forbids it', () => {
  draw({}, { no_edit: 1 });
  cell('note').trigger('click');
  draw({});
  $('<a href="#site">').appendTo(cell('note').last()).trigger('click');
  cell('note').last().append('<code data-prevent="1">').trigger('click');
  expect(openDialogs()).toHaveLength(0);
});
