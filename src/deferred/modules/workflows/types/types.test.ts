import { expect, test, vi } from 'vitest';
import {
  contextOf,
  moduleWith,
  openView,
  settle,
  slowServers,
  withModules,
} from '../../../../../journeys/support/unit/modules';
import type { Flow } from '../../definition';

withModules();
const { workflows, forms, helpers } = vrel.custom_modules;
const FORM = { struct: { name: { type: 'text', new: 1, edit: 1 } }, opts: {} };

/** Plays the flow, and returns the list of the outcomes that it hands. */
function play(flow: Flow, instanceId = ''): unknown[] {
  const outcomes: unknown[] = [];
  helpers.SetGCData();
  const next = (_source: unknown, outcome: unknown, _workflow: unknown, goTo: unknown) =>
    outcomes.push(goTo || outcome);
  workflows.workflows[flow.flow_type].play?.(instanceId, 3, 7, 1, flow, {}, next);
  return outcomes;
}

test.each([
  ['loadView', 0],
  ['editForm', 0],
  ['queryToForm', 0],
  ['pdf_with_signature', 0],
  ['insert', 1],
])('only work may wait for a connection, not what fetches: %s', (flow_type, tasks) => {
  slowServers();
  const asked = vi.spyOn(globalThis, 'kesto_get_offline_capability');
  play({ flow_type, moduleId: 4 });
  expect(asked).toHaveBeenCalledTimes(tasks);
});

test('a reload draws the instances of its view that are on the page, once each', async () => {
  moduleWith([], { views: { 1: {}, 2: {} } });
  const opened = [openView(1), openView(1), openView(1), openView(2)];
  opened[0].container.detach();
  const drawn = vi.spyOn(vrel.custom_modules.views, 'custom');
  play({ flow_type: 'reloadView', viewId: '1' });
  await settle(200);
  expect(drawn.mock.calls.map(([, instanceId]) => instanceId)).toEqual([opened[1].instanceId, opened[2].instanceId]);
});

test('Back closes what a flow has opened over a view, and then leads to the view before', async () => {
  moduleWith([], { views: { 1: {}, 2: {} } });
  const { container, instanceId } = openView(1);
  play({ flow_type: 'loadView', viewId: 2 }, instanceId);
  await settle();
  vrel.modal.new('Saved', '', true);
  const goBack = async () => {
    history.back();
    await settle(500);
    const shown = vrel.custom_modules.instanceOptions[container.attr('data-gc-instance') as string];
    return [shown.viewId, $('.vrelModal').length];
  };
  expect([await goBack(), await goBack()]).toEqual([
    ['2', 0],
    ['1', 0],
  ]);
});

test('nobody signs before the document is there', async () => {
  const calls = slowServers();
  play({ flow_type: 'pdf_with_signature' });
  const accept = () => $('.accept-signature').trigger('click').hasClass('active');
  expect(accept()).toBe(false);
  await calls[0].answer({ 'GC-DATA': { 7: { 1: { html: '<p onclick="x()">Terms</p>' } } } });
  expect([$('.kesto-module-document p')[0].outerHTML, accept()]).toEqual(['<p>Terms</p>', true]);
});

test('a document holds what the view shows, in the module’s classes and the design for wide screens', async () => {
  const part = (words: string, classes = '') => `<div class="kesto-htmlgen-ele ${classes}">${words}</div>`;
  const html = {
    1024:
      part('%value%', 'displayNone') + part('Menu', 'kesto-flow-sidebar') + part('<i>Terms</i><i class="ion-x">x</i>'),
  };
  const [phone, tablet, wide] = ['red', 'green', 'blue'].map((color) => ({ 'title::color': color }));
  moduleWith([], { views: { 1: { html, styles: { 479: phone, 480: tablet, 1024: wide } } } });
  vrel.css.new('.note { margin: 3px }', 'module-classes-3');
  const { instanceId } = openView(1);
  await settle();
  const calls = slowServers();
  play({ flow_type: 'pdf_of_view' }, instanceId);
  const document = JSON.parse(contextOf(calls[0])[7][1].data);
  expect([$(document.html).text(), $(document.html).find('i').length]).toEqual(['Terms', 0]);
  expect(document.styles.replace(/\s+/g, ' ')).toMatch(
    /^\.note { margin: 3px } @media not all {.*red.*} @media not all {.*green.*} @media \(max-width: 40000px\) {.*blue/,
  );
});

test('a form that is only saved says so, after the flows that the reply names', async () => {
  const calls = slowServers();
  vi.spyOn(console, 'warn').mockReturnValue();
  localForms['GC-M3F5'] = FORM;
  globalThis.$PARAMETERS = { room: '12' };
  const presets = { form_data: { name: 'Room {r (URI:room:::)}' }, hasAutoNewValues: { room: '{r (URI:room:::)}' } };
  const outcomes = play({ flow_type: 'form', moduleId: 3, form: 5, allow_save: 1, ...presets });
  $('.saveOnly').first().trigger('click');
  await settle();
  await calls[0].answer({ validation: true, CHECK: true, id: '20', next_flows: [{ workflowId: 7, flowId: 9 }] });
  expect([calls[0].fields.v, outcomes]).toEqual(['[{"name":"Room 12"},{"room":"12"}]', [9, 'onSave']]);
});

test('after a lost answer a new record goes out as it was, down to the moments among its values', async () => {
  const calls = slowServers();
  const sent = () => calls.filter(({ url }) => url.endsWith('Content/Set'));
  localForms['GC-M3F5'] = FORM;
  vrel.custom_modules.system_variables = { now: { eval: 'Date.now()' } };
  play({ flow_type: 'form', moduleId: 3, form: 5, hasAutoNewValues: { made: '{n (SYS:now:::)}' } });
  for (const status of [502, 200]) {
    $('.createInsert').first().trigger('click');
    await settle();
    await sent().pop()?.answer({ validation: true, CHECK: true, id: 20 }, status);
  }
  const [first, again] = sent();
  expect(again.fields).toEqual(first.fields);
  expect($('[data-orm-form]')).toHaveLength(0);
});

test('a step whose answer was lost goes out again as it was, and equal ones beside each other or later are new', async () => {
  const calls = slowServers();
  const sent = () => calls.filter(({ url }) => url.endsWith('Gateway/Go'));
  const asked = vi.spyOn(globalThis, 'kesto_get_offline_capability');
  vrel.custom_modules.system_variables = { now: { eval: 'Date.now()', pass: 1 } };
  moduleWith([{ flow_type: 'insert' }]);
  const press = () => {
    workflows.play_workflow('', 'click', 3, 7);
    return settle();
  };
  for (const status of [502, 200]) {
    await press();
    await sent().pop()?.answer({}, status);
  }
  await press();
  await press();
  const [first, again, ...others] = sent().map(({ fields }) => fields);
  expect(again).toEqual(first);
  expect(new Set([first, ...others].map(({ _ }) => _)).size).toBe(3);
  // People read this in the list of what waits.
  expect(asked.mock.calls[0][0]).toHaveProperty('arguments.data', { workflowId: 7, flowId: '1' });
});

test('the delete of a form that nobody saves for it goes to its record', () => {
  const calls = slowServers();
  localForms['GC-M3F5'] = FORM;
  forms.init(3, 5, true, '', (form) => form.onDelete && form.onDelete(), '', { editId: '17' });
  expect(calls[0].fields).toMatchObject({ t: 'GC-M3F5', i: '17', v: '[{"deleted":1}]' });
});

test('of two records that were clicked the later one is edited, whichever comes first', async () => {
  const calls = slowServers();
  localForms['GC-M3F5'] = FORM;
  for (const idColumn of ['17', '18']) play({ flow_type: 'editForm', moduleId: 3, form: 5, idColumn });
  for (const call of [...calls].reverse()) await call.answer({});
  expect([$('[data-orm-form]').length, $('[data-orm-id="18"]').length]).toEqual([1, 1]);
});

test('a save that ends when its form has been closed leaves the next dialog open', async () => {
  const calls = slowServers();
  localForms['GC-M3F5'] = FORM;
  const openByQuery = async () => {
    play({ flow_type: 'queryToForm', moduleId: 3, form: 5 });
    await calls.at(-1)?.answer({});
  };
  for (const open of [openByQuery, () => forms.init(3, 5)]) {
    await open();
    $('.createInsert').first().trigger('click');
    await settle();
    vrel.modal.closeLast();
    const next = vrel.modal.new('Next');
    await calls.at(-1)?.answer({ validation: true, CHECK: true, id: 20 });
    expect($('.vrelModal').get()).toEqual(next.get());
    vrel.modal.close(next);
  }
});

test.each([{ flow_type: 'delete' }, { flow_type: 'email', input_email: 1 }])(
  'whoever cancels the question of a step waits no longer: %o',
  async (flow) => {
    play({ flow_type: 'pleaseWait' });
    play(flow);
    await settle(1000);
    $('.popup-classic, .vrelModal').last().find('.cancel').trigger('click');
    await settle(1000);
    expect($('.vrelModal')).toHaveLength(0);
  },
);

test('a category opens only where guests have pages', () => {
  vi.spyOn(globalThis, 'kesto_get_localCache').mockReturnValue({ id_menu_cart: 5 });
  expect(play({ flow_type: 'openPage', page: 53 })).toEqual([]);
});

test.each<[what: string, isOpen: boolean, flow: Flow, left: string[]]>([
  ['one that a step opens late', false, { flow_type: 'slow' }, ['Menu', 'Dish']],
  ['the one below a step’s own, which has gone', true, { flow_type: 'slow' }, ['Menu']],
  ['a view whose module had to load', false, { flow_type: 'otherFlow', otherFlowId: 4 }, ['Menu', 'Dish']],
])('after a wait the dialog on top closes: %s', async (_what, isOpen, flow, left) => {
  const calls = slowServers();
  const change = () => (isOpen ? vrel.modal.closeLast() : vrel.modal.new('Late'));
  workflows.workflows.slow = {
    play(_instance, _module, _workflow, flowId, _flow, _click, next) {
      if (isOpen) vrel.modal.new('Own');
      setTimeout(change, 300);
      next(flowId, 'onSuccess');
    },
  };
  const view = { flow_type: 'modal_with_view', flow_condition: 'never', moduleId: 5, viewId: 1, modal_title: 'View' };
  moduleWith([flow, { flow_type: 'delay' }, { flow_type: 'close_last_modal' }, view]);
  for (const title of ['Menu', 'Dish']) vrel.modal.new(title);
  workflows.play_workflow('', 'click', 3, 7);
  await settle(500);
  await calls[0]?.answer({ 'GC-DATA': { 7: { 4: { moduleData: { cols: {}, views: { 1: {} } } } } } });
  await settle(2000);
  const open = $('.vrelModal').not('[data-success]').find('h2').get();
  expect(open.map(({ textContent }) => textContent)).toEqual(left);
});
