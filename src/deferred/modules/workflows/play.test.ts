import { expect, test, vi } from 'vitest';
import {
  contextOf,
  moduleWith,
  openView,
  settle,
  slowServers,
  withModules,
} from '../../../../journeys/support/unit/modules';
import type { Flow } from '../definition';

declare let localCache: Record<string, any>;

withModules();
const { workflows, helpers } = vrel.custom_modules;
const played: string[] = [];
/** Notes its `says` with expressions resolved, keeps `result`, and hands its `outcome`. */
const note = (says: string, more: Partial<Flow> = {}): Flow => ({ flow_type: 'note', says, ...more });
window.$KESTO_REGISTER_QE_WORKFLOW = {
  note: {
    play(_instance, _module, workflowId, flowId, flow, _click, next) {
      played.push(helpers.WorkflowExpressionResolver(flow.says));
      if (flow.result) helpers.PushToGCData(workflowId, flowId, flow.result);
      if (flow.throws) throw new Error('broken');
      next(flowId, flow.outcome ?? 'onSuccess', ...(flow.goesOn ?? []));
    },
  },
  /** Has work of its own, and keeps what was clicked as its result when that is done. */
  slow: {
    play(_instance, _module, workflowId, flowId, flow, { editId }, next) {
      const done = (): void => {
        helpers.PushToGCData(workflowId, flowId, { done: editId });
        next(flowId, 'onSuccess');
      };
      setTimeout(done, flow.takes);
    },
  },
};

const play = (instanceId = '', trigger = '', clickArgs = {}) => {
  played.length = 0;
  workflows.play_workflow(instanceId, trigger, 3, 7, '', false, clickArgs);
  return settle();
};
const click = (instanceId: string, id: string) => {
  helpers.RemoveFromGCData(1, 'DataSources');
  helpers.PushToGCData(1, 'DataSources', { id, $moduleId: 3 });
  return play(instanceId);
};
const results = () => kesto_get_global_variable('GC-DATA')[7];
const is = (comparison: unknown, operator = 'equal') => ({ operator, comparison });

test.each<[string, Flow[], string[]]>([
  ['follow each other by outcome', [note('a', { outcome: 'b1' }), note('b', { flow_condition: 'b1' })], ['a', 'b']],
  ['wait for another outcome', [note('a'), note('b', { flow_condition: 'onCancel' })], ['a']],
  ['wait for the loading of a view', [note('a', { flow_condition: 'onLoad' })], []],
  ['end at a disabled one', [note('a', { disabled: '1' }), note('b')], []],
  ['go on beside one that throws', [note('a', { throws: true }), note('b', { flow_chain: '' })], ['a', 'b']],
  [
    'pass when one group of their filter holds',
    [
      note('a', { result: { order: { total: 12 } } }),
      note('b', { flow_condition_filter: [{ x: is('1') }, { 'order/total': is(9, 'greater_than') }] }),
    ],
    ['a', 'b'],
  ],
  ['fail at an unknown operator', [note('a', { flow_condition_filter: [{ x: is('', 'like') }] })], []],
  ['pass an empty filter that is stored as text', [note('a', { flow_condition_filter: '[]' as any })], ['a']],
  ['jump', [{ flow_type: 'otherFlow', otherFlowId: 2 }, note('b', { flow_chain: 9, flow_condition: 'x' })], ['b']],
])('flows %s', async (_name, flows, expected) => {
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  moduleWith(flows);
  await play();
  expect(played).toEqual(expected);
});

test('a workflow or a flow that is missing keeps no other from playing', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  moduleWith([note('a')], { workflows: { 6: null as any } });
  Object.assign(vrel.custom_modules.loaded_modules[3].workflows?.[7].flows ?? {}, { 9: null });
  await play();
  expect(played).toEqual(['a']);
});

test('what a workflow names and nobody has is told to its author', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  moduleWith([{ flow_type: 'nota' }, note('b', { flow_chain: 8 }), { flow_type: 'otherWorkflow', otherWorkflowId: 5 }]);
  await play();
  workflows.play_workflow('', '', 3, 70);
  await settle();
  const told = warn.mock.calls.map(([text]) => String(text));
  for (const name of ['nota', 'follows 8', 'no workflow 70']) expect(told.join()).toContain(name);
});

test('system workflows play first, and the end drops the results', async () => {
  moduleWith([note('own', { result: { n: 1 } })], { workflows: { 9: { flows: { 1: note('system') } } } });
  const onWorkflowCompleted = vi.fn();
  await play('', '', { onWorkflowCompleted });
  expect([played, results(), onWorkflowCompleted.mock.calls.length]).toEqual([['system', 'own'], undefined, 1]);
});

test('results stay while a slower branch runs', async () => {
  moduleWith([
    note('a', { result: { n: 5 } }),
    { flow_type: 'delay', delay: 2 },
    note('{n (W::7:1:n)}'),
    note('quick', { flow_chain: 1 }),
  ]);
  await play();
  expect(results()).toEqual({ 1: { n: 5 } });
  await settle(2100);
  expect([played, results()]).toEqual([['a', 'quick', '5'], undefined]);
});

test('a workflow keeps its row and its results while somebody clicks on, and no earlier result is merged in', async () => {
  const calls = slowServers();
  localCache['GC-M3V1'] = [{ 17: { id: '17' }, 18: { id: '18' } }, {}];
  localCache['GC-M31V1'] = [{ 17: { id: '17' } }, {}];
  moduleWith([{ flow_type: 'query' }, { flow_type: 'edit', moduleId: 3 }]);
  const { instanceId } = openView();
  await click(instanceId, '17');
  await calls[0].answer({ 'GC-DATA': { 7: { 1: { $ids: ['17', '5'] } } } });
  await click(instanceId, '18');
  await calls[2].answer({ 'GC-DATA': { 7: { 1: { $ids: ['18'] } } } });
  await calls[1].answer({ 'GC-DATA': { 7: { 2: { status: 'done', id: 'x' } }, forLocalCache: { 3: { by: 'Mia' } } } });

  const sent = calls.map(contextOf).map((context) => [context[1].DataSources.id, context[7]?.[1]?.$ids]);
  expect(sent).toEqual([
    ['17', undefined],
    ['17', ['17', '5']],
    ['18', undefined],
    ['18', ['18']],
  ]);
  expect(localCache['GC-M3V1'][0]).toEqual({ 17: { id: '17', status: 'done', by: 'Mia' }, 18: { id: '18' } });
  expect(localCache['GC-M31V1'][0][17]).toEqual({ id: '17' });
  expect(kesto_get_global_variable('GC-DATA')[1].DataSources.id).toBe('18');
  expect(kesto_get_global_variable('GC-DATA').forLocalCache).toBe(undefined);
});

test.each([
  ['stays when a later step brings none', [], { id: 55 }],
  ['goes when the step now finds nothing', { 1: [] }, []],
])('what a step has found %s', async (_what, second, left) => {
  const calls = slowServers();
  moduleWith([{ flow_type: 'query' }, { flow_type: 'query' }, { flow_type: 'query' }]);
  await play();
  await calls[0].answer({ 'GC-DATA': { 7: { 1: { id: 55 } } } });
  await calls[1].answer({ 'GC-DATA': { 7: second } });
  expect(contextOf(calls[2])[7][1]).toEqual(left);
});

test("a result that a plug-in's flow writes late reaches the flows after it, each in the workflow of its click", async () => {
  moduleWith([{ flow_type: 'slow', takes: 50 }, note('{(W::7:1:done)}')]);
  played.length = 0;
  for (const editId of ['first', 'second']) {
    workflows.play_workflow('', '', 3, 7, '', false, { editId });
    await settle(5); // the second is done between two steps of the first
  }
  await settle();
  expect(played).toEqual(['first', 'second']);
  expect(results()).toBeUndefined();
});

test('a click in a dialog means the row that it was opened for', async () => {
  const calls = slowServers();
  const inDialog = { workflow_type: 'click', flows: { 1: note('{id (V::1:3:id)}') } };
  moduleWith([{ flow_type: 'query' }, { flow_type: 'modal_with_view', moduleId: 3, viewId: 2 }], {
    views: { 1: {}, 2: {} },
    workflows: { 8: inDialog },
  });
  const { instanceId } = openView();
  await click(instanceId, '17');
  await click(instanceId, '18');
  await calls[0].answer({});
  workflows.play_workflow($('.vrelModal [data-gc-instance]').attr('data-gc-instance'), '', 3, 8);
  expect(played).toEqual(['17']);
});

/** Clicks a row in the view of the topmost dialog, which plays workflow 8. */
const pick = (id: string) => {
  helpers.RemoveFromGCData(2, 'DataSources');
  helpers.PushToGCData(2, 'DataSources', { id, $moduleId: 3 });
  workflows.play_workflow($('.vrelModal [data-gc-instance]').last().attr('data-gc-instance'), '', 3, 8);
  return settle();
};

test('a row that is picked in a dialog counts for the workflow that has opened it, and for later clicks', async () => {
  const picked = note('{id (V::2:3:id)}');
  moduleWith(
    [
      { flow_type: 'modal_with_view', moduleId: 3, viewId: 2 },
      { ...picked, flow_condition: 'triggerSuccess' },
    ],
    {
      views: { 1: {}, 2: {} },
      workflows: {
        8: { workflow_type: 'click', flows: { 1: { flow_type: 'triggerSuccess' } } },
        9: { workflow_type: 'click', flows: { 1: { flow_type: 'loadView', viewId: 1 } } },
        10: { workflow_type: 'click', flows: { 1: picked } },
      },
    },
  );
  const { container } = openView();
  const shown = () => container.attr('data-gc-instance');
  await play(shown());
  await pick('5');
  workflows.play_workflow(shown(), '', 3, 9);
  await play(shown());
  await pick('6');
  workflows.play_workflow(shown(), '', 3, 10);
  expect(played).toEqual(['6', '6']);
});

test('a success answers the dialog that it is reported in, whichever others were left or still wait', async () => {
  const ask = (says: string) => ({
    1: { flow_type: 'modal_with_view', moduleId: 3, viewId: 2 },
    2: note(`${says} {id (V::1:3:id)}`, { flow_chain: 1, flow_condition: 'triggerSuccess' }),
  });
  const workflow = (flows: Record<number, Flow>) => ({ workflow_type: 'click', flows });
  moduleWith([], {
    views: { 1: {}, 2: {} },
    workflows: {
      7: workflow(ask('call off')),
      8: workflow({ 1: { flow_type: 'triggerSuccess' } }),
      9: workflow(ask('arrived')),
    },
  });
  const { instanceId } = openView();
  await click(instanceId, '16');
  vrel.modal.closeLast();
  await click(instanceId, '17');
  helpers.PushToGCData(1, 'DataSources', { id: '18', $moduleId: 3 });
  workflows.play_workflow(instanceId, '', 3, 9);
  await settle();
  await pick('5');
  expect(played).toEqual(['arrived 18']);
  vrel.modal.closeLast();
  const inside = $('<div>').appendTo('.vrelModal [data-gc-instance]');
  vrel.custom_modules.views.init(3, 2, null, inside);
  await pick('5');
  expect(played).toEqual(['arrived 18', 'call off 17']);
});

test('a success outside of all dialogs answers those that are open, once, and no dialog that comes of it', async () => {
  const question = { flow_type: 'modal_with_view', moduleId: 3, viewId: 2 };
  const afterSuccess = { flow_condition: 'triggerSuccess' };
  moduleWith(
    [question, { ...question, ...afterSuccess }, note('{id (V::1:3:id)}', { flow_chain: 2, ...afterSuccess })],
    {
      views: { 1: {}, 2: {} },
      workflows: { 8: { workflow_type: 'click', flows: { 1: { flow_type: 'triggerSuccess' } } } },
    },
  );
  const { instanceId } = openView();
  const succeed = (id: string) => {
    helpers.PushToGCData(1, 'DataSources', { id, $moduleId: 3 });
    workflows.play_workflow(instanceId, '', 3, 8);
    return settle();
  };
  await click(instanceId, '17');
  expect(Object.keys(vrel.custom_modules.onTriggerSuccess[7])).toEqual(['1']);
  await succeed('18');
  expect([$('.vrelModal').length, played]).toEqual([2, []]);
  await succeed('19');
  await succeed('20');
  expect(played).toEqual(['17']);
});

test('who leaves a dialog and is asked something else answers only that', async () => {
  const question = { flow_type: 'modal_with_view', moduleId: 3, viewId: 2 };
  moduleWith(
    [
      question,
      note('first', { flow_condition: 'triggerSuccess' }),
      { ...question, flow_chain: 1, flow_condition: 'onCancel' },
      note('second', { flow_condition: 'triggerSuccess' }),
    ],
    {
      views: { 1: {}, 2: {} },
      workflows: { 8: { workflow_type: 'click', flows: { 1: { flow_type: 'triggerSuccess' } } } },
    },
  );
  await click(openView().instanceId, '17');
  vrel.modal.closeLast();
  await settle();
  await pick('5');
  expect(played).toEqual(['second']);
});

test('a step that sets off a step of another click goes on with its own results', async () => {
  const calls = slowServers();
  const isRow = (id: string) => ({ flow_chain: 1, flow_condition_filter: [{ id: is(id) }] });
  moduleWith([
    { flow_type: 'query' },
    { flow_type: 'popup', cancel: 1, ...isRow('17') },
    { flow_type: 'close_last_modal', ...isRow('18') },
    note('{n (W::7:1:n)}'),
  ]);
  const { instanceId } = openView();
  for (const [place, id] of ['17', '18'].entries()) {
    await click(instanceId, id);
    await calls[place].answer({ 'GC-DATA': { 7: { 1: { n: `of ${id}` } } } });
  }
  await settle(1000);
  expect(played).toEqual(['of 18']);
});

test('the end of a workflow leaves the row of a view that has the same id', async () => {
  moduleWith([{ flow_type: 'delay' }, note('{id (V::1:3:id)}')], {
    workflows: { 1: { flows: { 1: note('system') } } },
  });
  await click(openView().instanceId, '17');
  await settle(1000);
  expect(played).toEqual(['system', '17']);
});

test('flows that a reply names take the place of "onSuccess", also in another module', async () => {
  const calls = slowServers();
  moduleWith([{ flow_type: 'query' }, note('usual'), note('named', { flow_chain: 9 })]);
  const flows = { 1: note('first'), 2: note('elsewhere', { flow_chain: 9 }) };
  vrel.custom_modules.loaded_modules[4] = { cols: {}, views: {}, workflows: { 8: { workflow_type: 'x', flows } } };
  await play();
  const next_flows = {
    1: { moduleId: '3', workflowId: 7, flowId: 3 },
    3: { moduleId: 4, workflowId: 8, flowId: 2 },
  };
  await calls[0].answer({ next_flows });
  expect(played).toEqual(['named', 'elsewhere']);
});

test('a plug-in’s flow goes on in another module with the first flows there', async () => {
  moduleWith([note('here', { goesOn: [8, '', 4] })]);
  const flows = { 1: note('there', { flow_chain: '' }), 2: note('then', { flow_chain: 1 }) };
  vrel.custom_modules.loaded_modules[4] = { cols: {}, views: {}, workflows: { 8: { workflow_type: 'x', flows } } };
  await play();
  expect(played).toEqual(['here', 'there', 'then']);
});

test.each([
  [{}, 500],
  [{}, 404],
  [{ pdo_error: 'x' }, 200],
])('a failed call (%o, %i) ends the chain and the waiting, and says so', async (body, status) => {
  const calls = slowServers();
  moduleWith([{ flow_type: 'pleaseWait' }, { flow_type: 'email', show_toast: 1 }, note('after')]);
  await play();
  await calls[0].answer(body, status);
  const waits = $('[vrel-modal-please-wait-loader]').length;
  expect([played, waits, loader.isShown(), $('.kesto-toaster').length, $('.vrelModal').length]).toEqual([
    [],
    0,
    false,
    0,
    1,
  ]);
});

test('a replay has its own context, parameters and app in its own steps alone', async () => {
  const calls = slowServers();
  moduleWith([{ flow_type: 'query' }, note('{r (URI:room:::)} {n (W::7:1:n)}'), { flow_type: 'query' }]);
  played.length = 0;
  helpers.PushToGCData(1, 'DataSources', { id: '18' });
  globalThis.$PARAMETERS = { room: 'live' };
  const [onSuccess, onError] = [vi.fn(), vi.fn()];
  const task = { moduleId: 3, workflowId: 7, flowId: 1, 'GC-DATA': { 1: { DataSources: { id: '17' } } } };
  const app: any = { uid: 'then', host: 'then.example', origin: 'then.example' };
  vi.spyOn(vrel.firebase.database.prototype, 'get').mockImplementation((...given: any[]) => given[4]());
  vrel.custom_modules.gateway_$_offline({ ...task, app, PARAMETERS: { room: 'then' }, onSuccess, onError });
  const live = () => [kesto_get_global_variable('GC-DATA'), globalThis.$PARAMETERS];
  const untouched = [{ 1: { DataSources: { id: '18' } } }, { room: 'live' }];
  await expect.poll(() => calls.length).toBe(1);
  expect(live()).toEqual(untouched);
  await calls[0].answer({ 'GC-DATA': { 7: { 1: { n: 4 } } } });
  expect(live()).toEqual(untouched);
  expect([played, calls.map((call) => contextOf(call)[1].DataSources.id)]).toEqual([['then 4'], ['17', '17']]);
  expect(calls.map(({ headers }) => headers['x-qk-fqdn'])).toEqual(Array(2).fill('then.example'));

  vrel.custom_modules.gateway_$_offline({ ...task, onSuccess, onError });
  expect(calls[2].headers['x-qk-fqdn']).not.toBe('then.example');
  await calls[2].answer({}, 500);
  expect([onSuccess.mock.calls.length, onError.mock.calls.length, $('.vrelModal').length]).toEqual([1, 1, 0]);
});

test.each<[what: string, closeAll: number, left: string[]]>([
  ['the last dialog', 0, ['Blocked', 'Then', 'Now']],
  ['all dialogs', 1, ['Blocked', 'Now']],
])('a replay that closes %s spares what people have opened since the work was kept', async (_what, closeAll, left) => {
  const calls = slowServers();
  const line = vi.spyOn(window, 'kesto_is_offline').mockImplementation(() => true);
  vi.spyOn(vrel.plugins, 'hasPlugin').mockReturnValue(true);
  vi.spyOn(window, 'kesto_handle_offline').mockImplementation((_id, _task, _done, _failed, kept) => kept && kept({}));
  moduleWith([{ flow_type: 'insert' }, { flow_type: 'close_last_modal', closeAll }]);
  vrel.modal.block(vrel.modal.new('Blocked'));
  for (const title of ['Then', 'Form']) vrel.modal.new(title);
  await play();
  vrel.modal.new('Now');
  line.mockImplementation(() => false);
  vrel.custom_modules.gateway_$_offline({ moduleId: 3, workflowId: 7, flowId: 1 });
  await calls[0].answer({});
  await settle(1000);
  const open = $('.vrelModal').not('[data-success]').find('h2').get();
  expect(open.map(({ textContent }) => textContent)).toEqual(left);
});

test.each([
  ['10', '+5', 15],
  [undefined, '-2', -2],
  [0.1, '+0.2', 0.3],
  [100, '-99.9', 0.1],
  ['1', '+41 76 123', '+41 76 123'],
])('%s changed on the device by "%s" is %s', async (old, comparison, expected) => {
  localCache['GC-M3V1Da'] = [{ 17: { n: old } }, {}];
  moduleWith([{ flow_type: 'updateLocalDatasource', set_data: [{ n: { comparison } }] }]);
  const { instanceId } = openView();
  helpers.PushToGCData(1, 'DataSources', { id: '17', $dataSource: 'GC-M3V1Da' });
  await play(instanceId);
  expect(localCache['GC-M3V1Da'][0][17].n).toBe(expected);
});

test('after a dialog is closed, a change on the device means the row that is clicked next', async () => {
  moduleWith([{ flow_type: 'modal_with_view', moduleId: 3, viewId: 2 }], {
    views: { 1: {}, 2: {} },
    workflows: {
      8: {
        workflow_type: 'click',
        flows: { 1: { flow_type: 'updateLocalDatasource', set_data: [{ n: { comparison: '+1' } }] } },
      },
    },
  });
  const { instanceId } = openView();
  const rowOf = (view: number) => kesto_get_global_variable('GC-DATA')[view].DataSources;
  await click(instanceId, '17');
  await pick('5');
  expect([rowOf(1).n, rowOf(2).n]).toEqual([undefined, 1]);
  vrel.modal.closeLast();
  await settle();
  workflows.play_workflow(instanceId, '', 3, 8);
  await settle();
  expect(rowOf(1).n).toBe(1);
});

test('what a click in a dialog writes into its row is there for the workflow that has opened the dialog', async () => {
  moduleWith(
    [
      { flow_type: 'modal_with_view', moduleId: 3, viewId: 2 },
      note('{n (V::2:3:n)}', { flow_condition: 'triggerSuccess' }),
    ],
    {
      views: { 1: {}, 2: {} },
      workflows: {
        8: {
          workflow_type: 'click',
          flows: {
            1: { flow_type: 'updateLocalDatasource', set_data: [{ n: { comparison: '+1' } }] },
            2: { flow_type: 'triggerSuccess', flow_chain: 1 },
          },
        },
      },
    },
  );
  const { instanceId } = openView();
  await click(instanceId, '17');
  await pick('5');
  expect(played).toEqual(['1']);
});

test('a loop that counts in the clicked row comes to its end', async () => {
  localCache['GC-M3V1Da'] = [{ 17: { n: 1 } }, {}];
  const count = { flow_type: 'updateLocalDatasource', set_data: [{ n: { comparison: '+1' } }] };
  const again = { flow_type: 'otherFlow', otherFlowId: 1, flow_condition_filter: [{ n: is(4, 'smaller_than') }] };
  moduleWith([count, again]);
  const { instanceId } = openView();
  helpers.PushToGCData(1, 'DataSources', { id: '17', n: 1, $dataSource: 'GC-M3V1Da' });
  await play(instanceId);
  expect(localCache['GC-M3V1Da'][0][17].n).toBe(4);
});

test('values of others stay text in a dialog, and open no script', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  globalThis.$PARAMETERS = { name: '<img src=x>', next: 'javascript:alert(1)' };
  moduleWith([
    { flow_type: 'popup', modal_title: '{"en":"<b>Hi</b> {n (URI:name:::)}"}', modal_text: '{n (URI:name:::)}' },
    { flow_type: 'openLink', link: '{l (URI:next:::)}', flow_chain: '' },
    note('after'),
  ]);
  await play();
  expect([$('.vrelModal b').text(), $('.vrelModal img').length, $('.vrel-modal-container').text()]).toEqual([
    'Hi',
    0,
    '<img src=x>',
  ]);
  expect([played, warn.mock.calls.length]).toEqual([[], 1]);
});

test('unfinished steps hold a dialog back, save for its way out', async () => {
  const footer_buttons = [
    { id: 'save', btn_title: 'Save' },
    { id: 'back', btn_title: 'Zurück' },
  ];
  moduleWith(
    [
      { flow_type: 'modal_with_view', moduleId: 3, viewId: 1, footer_buttons },
      note('saved', { flow_condition: 'save' }),
      note('left', { flow_chain: 1, flow_condition: 'back' }),
    ],
    {
      views: { 1: { html: { 1024: '<p class="kesto-unfinished"></p>' } } },
    },
  );
  await play();
  $('.vrel-modal-footer .kesto-btn').trigger('click');
  await settle();
  expect([played, $('.kesto-unfinished-highlight').length]).toEqual([['left'], 1]);
});

test('a login is waited for until the guest has a real account', async () => {
  const { auth } = vrel.firebase;
  vi.spyOn(auth, 'getData').mockReturnValue();
  const isReal = vi.spyOn(auth, 'isRealUser').mockReturnValue(false);
  moduleWith([{ flow_type: 'loginButton' }, note('in', { flow_condition: 'onSuccess' })]);
  await play();
  for (const [hasAccount, expected] of [
    [false, []],
    [true, ['in']],
  ] as const) {
    isReal.mockReturnValue(hasAccount);
    auth.finalizeLogin();
    await settle();
    expect(played).toEqual(expected);
  }
});
