import { expect, onTestFinished, test, vi } from 'vitest';
import { drawn } from '../../../../journeys/support/unit/forms';
import {
  contextOf,
  moduleWith,
  openView,
  settle,
  slowServers,
  withModules,
} from '../../../../journeys/support/unit/modules';

declare let localCache: Record<string, any>;

withModules();

const workflow = { moduleId: 3, workflowId: 7 };
const words = (elements: JQuery) => elements.get().map((element) => element.textContent?.trim());

async function openTable(count = 2) {
  window.innerWidth = 1280;
  const isOpen = [{ status: { operator: 'equal', comparison: 'open' } }];
  const views = {
    1: {
      view_type: 'table',
      template: 2,
      search: false,
      checkable: true,
      top_buttons: [{ id: 'all', title: 'Finish all', checkable: 1, workflow }],
      templateOpts: '{"deletedRowButtons":{"gone":"1"}}',
      row_buttons: [{ id: 'finish', title: 'Finish', button_condition: isOpen, workflow }],
    },
    2: { search: true, row_buttons: ['kept', 'gone', 'finish'].map((id) => ({ id, title: `${id}!` })) },
  };
  moduleWith([{ flow_type: 'query' }], { views });
  const calls = slowServers();
  const { container, instanceId } = openView();
  await settle();
  const rows = { 17: { n: 'a', note: 'x', status: 'open' }, 18: { n: 'b', status: 'open' } };
  await calls[0].answer({
    'GC-M3V1': [rows, { n: { type: 'text', qable: 1, edit: 1 }, note: {}, status: {} }],
    count: { result: count },
  });
  const buttons = (id: number) => container.find(`.kesto-qable-row[data-id="${id}"] .kesto-btn`);
  return { calls, container, instanceId, buttons };
}

test('a table builds on its template, and a row’s buttons follow a value that no cell shows', async () => {
  const { container, buttons } = await openTable();
  expect([words(buttons(17)), container.find('input').length]).toEqual([['kept!', 'Finish'], 0]);
  localCache['GC-M3V1'][0][17].status = 'done';
  await settle();
  expect([words(buttons(17)), words(buttons(18))]).toEqual([['kept!'], ['kept!', 'Finish']]);
});

test('each click and each edit brings its own row, and the flows after an edit are those of the table’s module', async () => {
  const openForm = vi.spyOn(vrel.orm, 'new').mockReturnValue();
  const { calls, container, buttons } = await openTable();
  buttons(17).last().trigger('click');
  vrel.custom_modules.active_module = 31;
  container.find('[data-key="n"][data-id="18"]').trigger('click');
  (openForm.mock.lastCall as any)[7].customCallback({ n: 'c' }, { close() {} });
  await calls[2].answer({ validation: true, CHECK: true, id: '18', next_flows: [{ workflowId: 7, flowId: 1 }] });
  expect(calls.slice(1).map((call) => contextOf(call)[1].DataSources)).toMatchObject([
    { id: '17', note: 'x', $moduleId: '3' },
    { id: '18', $moduleId: '3' },
    { id: '18', $moduleId: '3' },
  ]);
  expect(contextOf(calls[3])[1].DataSources.note).toBeUndefined();
});

test('a button for ticked rows never works on the row that was clicked before', async () => {
  const { calls, container, buttons } = await openTable();
  buttons(17).last().trigger('click');
  container.find('.kesto-qable-row[data-id="18"] > .checkable').trigger('click');
  container.find('a.checkable').trigger('click');
  expect(calls.slice(1).map((call) => contextOf(call)[1].DataSources?.id)).toEqual(['17', undefined]);
});

test('each request for rows names the flow that has opened its own table', async () => {
  const { calls, container } = await openTable(21);
  const dialog = $('<div>').appendTo(document.body);
  vrel.custom_modules.views.init(3, 1, { ...workflow, flowId: 1 }, dialog);
  await settle();
  container.find('.kesto-qable-head > [data-col="n"]').trigger('click');
  await settle();
  expect(calls.slice(1).map((call) => contextOf(call).source?.source.flowId)).toEqual([1, undefined]);
});

test('a cell that was opened and left as it was undoes nothing that a colleague has changed, on no device', async () => {
  const share = vi.fn();
  vi.stubGlobal('$KESTO_FLOW_REALTIME', share);
  onTestFinished(() => void vi.unstubAllGlobals());
  localForms['GC-M3V1'] = { struct: drawn({ n: {} }), opts: {} };
  const { calls, container } = await openTable();
  container.find('[data-key="n"][data-id="18"]').trigger('click');
  localCache['GC-M3V1'][0][18].n = 'c';
  $('.vrelModal .createInsert')[0].click();
  await settle();
  expect(calls.at(-1)?.fields).toMatchObject({ t: 'GC-M3V1', i: '18', v: '[]' });
  await calls.at(-1)?.answer({ validation: true, CHECK: true, id: '18' });
  expect(share).not.toHaveBeenCalled();

  container.find('[data-key="n"][data-id="18"]').trigger('click');
  $('.vrelModal [data-col="n"] input').val('d').trigger('keyup');
  $('.vrelModal .createInsert')[0].click();
  await settle();
  await calls.at(-1)?.answer({ validation: true, CHECK: true, id: '18' });
  expect(share.mock.lastCall?.[0]).toMatchObject({ id: '18', data: { n: 'd' } });
});

test('with a changed join, other devices get the copies of its row, and nothing else that the answer brings', async () => {
  const share = vi.fn();
  vi.stubGlobal('$KESTO_FLOW_REALTIME', share);
  onTestFinished(() => void vi.unstubAllGlobals());
  const openForm = vi.spyOn(vrel.orm, 'new').mockReturnValue();
  const { calls, container } = await openTable();
  localCache.guests = [{ 7: { name: 'Mira' } }, {}];
  localCache['GC-M3V1'][1].guest = { type: 'join', join_to: 'guests', join_output: ['name'] };
  container.find('[data-key="n"][data-id="18"]').trigger('click');
  (openForm.mock.lastCall as any)[7].customCallback({ guest: '7' }, { close() {} });
  const forLocalCache = { 'GC-M3V1': { 18: { note: 'y' } } };
  await calls.at(-1)?.answer({ validation: true, CHECK: true, id: '18', forLocalCache });
  expect(share.mock.lastCall?.[0].data).toEqual({ guest: '7', guests_name: 'Mira' });
});

test.each([
  ['*', { cols: { name: {}, floor: {} } }, 'Bar'],
  [['floor', 'name'], undefined, '2'],
  ['*', undefined, '3'],
])(
  'a filter on a join of %j with the structure %j offers its rows, under its name where the label is blank',
  async (join_output, join_structure, shown) => {
    localCache.rooms = { 3: { id: 3, name: 'Bar', floor: 2 } };
    const room = { key: 'room', name: 'Room', label: '{"en":""}', type: 'join', join_to: 'rooms' };
    moduleWith([], { views: { 1: { view_type: 'table', filters: [{ ...room, join_output, join_structure }] } } });
    slowServers();
    const { container } = openView();
    await settle();
    const field = container.find('.qable-filter-entry');
    expect([field.find('.vrel-form-label').text(), words(field.find('option'))]).toEqual(['Room', ['All', shown]]);
  },
);

test.each([false, true])(
  'on paper a table has all of its rows, as wide as the page; drawn anew: %s',
  async (isAnew) => {
    const { calls, container, instanceId } = await openTable(21);
    $('#kesto-print-frame').remove();
    vrel.modal.new('Note', vrel.ele.div('vrel-form-main-container'), true);
    vrel.custom_modules.workflows.workflows.print.play?.(instanceId, 3, 7, 1, { flow_type: 'print' }, {}, vi.fn());
    expect(loader.isShown()).toBe(true);
    if (isAnew) {
      container.trigger('refresh');
      await settle(200);
    }
    container.find('.kesto-qable-container').css('max-height', 100);
    const all = { 17: { n: 'a' }, 18: { n: 'b' }, 19: { n: 'c' } };
    await calls[calls.length - 1].answer({ 'GC-M3V1': [all, { n: { qable: 1 } }], count: { result: 3 } });
    await settle();
    const table = $('#kesto-print-frame').contents().find('.kesto-qable-container');
    const rows = table.children('.kesto-qable-row').get();
    expect([table.css('max-height'), ...rows.map(({ style }) => style.width)]).toEqual(['none', '', '', '']);
    expect(loader.isShown()).toBe(false);
  },
);
