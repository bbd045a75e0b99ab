import { expect, test, vi } from 'vitest';

const change = (id: string | undefined, formData: object, edit_id = 2, attempts = 1) => ({
  id,
  attempts,
  task: 'vrel.content.set',
  arguments: { name: 'GC-M7V74', isEdit: true, edit_id, formData, sentForm: 'form' },
});
const store = (...tasks: object[]) =>
  new Promise((done) => vrel.forage.set('offline-cap-tasks', JSON.stringify(tasks), done));
const waiting = () => new Promise<any[]>(kesto_get_offline_tasks);

const deleteByWorkflow = (ofModule: number) => {
  const { custom_modules } = vrel;
  const flows = { 1: { flow_type: 'delete', moduleId: ofModule } };
  custom_modules.loaded_modules[7] = { cols: {}, views: {}, workflows: { 9: { flows } } };
  custom_modules.instanceOptions.table = { moduleId: '7', viewId: '74' };
  custom_modules.helpers.PushToGCData('74', 'DataSources', { id: '2' });
  custom_modules.gateway('table', 7, 9, 1);
};

test.each([
  ['a form', ['of another record'], () => vrel.content.set('GC-M7F1', true, '2', { deleted: 1 })],
  ['a workflow', ['of another record'], () => deleteByWorkflow(7)],
  ['a workflow for another module', ['older', 'of another record'], () => deleteByWorkflow(8)],
])('with a record go its changes that wait, which could only be refused: %s', async (_what, left, remove) => {
  vi.spyOn($, 'ajax').mockReturnValueOnce($.Deferred().resolve({ validation: true, CHECK: true }).promise() as any);
  const ofOtherApp = change('of another app', { name: 'old' });
  Object.assign(ofOtherApp.arguments, { app: { uid: 'bakery' } });
  await store(change('older', { name: 'old' }), change('of another record', { name: 'old' }, 3), ofOtherApp);
  remove();
  await new Promise((done) => setTimeout(done, 50));
  await expect.poll(async () => (await waiting()).map(({ id }) => id)).toEqual([...left, 'of another app']);
});

test('an accepted save takes its values out of older changes of the record, and newer ones follow it', async () => {
  const outcome = $.Deferred();
  vi.spyOn($, 'ajax').mockReturnValueOnce(outcome.promise() as any);
  const others = [
    change(undefined, { name: 'from an earlier build' }),
    change('all', { name: 'old' }),
    change('in part', { name: 'old', place: 'spa' }),
    change('of another record', { name: 'old' }, 3),
  ];
  await store(...others, change('on its way', { name: 'old' }));
  vrel.content.set('GC-M7F1', true, '2', { name: 'new' });
  await waiting();
  await store(...others, change('on its way', { name: 'old' }, 2, 2), change('newer', { name: 'newest' }));
  outcome.resolve({ validation: true, CHECK: true });
  const left = async () =>
    (await waiting()).map(({ id, arguments: { formData, sentForm } }) => [id, formData, sentForm]);
  await expect.poll(left).toEqual([
    ['in part', { place: 'spa' }, undefined],
    ['of another record', { name: 'old' }, 'form'],
    ['on its way', { name: 'new' }, undefined],
    ['newer', { name: 'newest' }, undefined],
  ]);
});
