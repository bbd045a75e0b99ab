import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { openView, settle, slowServers, withModules } from '../../../journeys/support/unit/modules';
import { signIn } from '../../../journeys/support/unit/running-app';

withModules();
const engine = vrel.custom_modules;
const named = (name: string) => ({ views: { 1: { view_name: name } } });
let copy: { read(modules: object): Promise<unknown>; written: any };

beforeEach(() => {
  engine.forageInitiated = false;
  vi.spyOn(vrel.forage, 'exists').mockImplementation((key) => key === engine.savingForageId);
  let deliver: (text: string) => void;
  vi.spyOn(vrel.forage, 'get').mockImplementation((_key, callback) => {
    deliver = callback;
  });
  vi.spyOn(vrel.forage, 'set').mockImplementation((_key, text) => {
    copy.written = JSON.parse(text as string).loaded_modules;
  });
  copy = {
    written: undefined,
    read(loaded_modules) {
      deliver(JSON.stringify({ loaded_modules }));
      return settle();
    },
  };
});

/** The names with which the callback is called. */
function load(moduleId: number): unknown[] {
  const heard: unknown[] = [];
  engine.helpers.getModuleData(moduleId, '', (module) => heard.push(module?.views[1].view_name));
  return heard;
}

test('the stored copy answers first, and the servers bring it up to date', async () => {
  const calls = slowServers();
  const heard = load(10);
  await copy.read({ 10: named('old') });
  expect([heard, loader.isShown()]).toEqual([['old'], false]);
  const classes = { price: { css: { color: 'red', margin: '0' } } };
  await calls[0].answer({ result: { 10: JSON.stringify(named('new')), 11: JSON.stringify({ classes }) } });
  expect([heard, load(10), copy.written[11].views]).toEqual([['old'], ['new'], {}]);
  expect($('#module-classes-11').text()).toBe('.price { color:red;margin:0 }');
});

test('a slow copy adds only what no server has answered', async () => {
  const calls = slowServers();
  const heard = load(20);
  await calls[0].answer({ result: { 20: named('new') } });
  await copy.read({ 20: named('old'), 21: named('kept') });
  expect([heard, load(20), load(21), Object.keys(copy.written)]).toEqual([['new'], ['new'], ['kept'], ['20', '21']]);
});

test('the servers answer for a module that the copy lacks', async () => {
  const calls = slowServers();
  const heard = load(30);
  await copy.read({});
  expect(loader.isShown()).toBe(true);
  await calls[0].answer({ result: { 30: named('new') } });
  expect([heard, loader.isShown()]).toEqual([['new'], false]);
});

test('a refused module leaves memory and copy, so the next opening hears the refusal', async () => {
  const calls = slowServers();
  openView();
  await copy.read({ 3: named('old') });
  await calls[0].answer({ insufficient_perms: true });
  expect(copy.written).toEqual({});
  const { container } = openView();
  await calls[1].answer({ insufficient_perms: true });
  expect(container.text()).toMatch(/404Insufficient PermissionsKesto-Error-ID: MSP-VCM/);
});

test.each([
  ['0', ['spa']],
  ['ask the manager', []],
])('a refusal may come in words, but "0" refuses nothing: %j', async (insufficient_perms, expected) => {
  const calls = slowServers();
  const heard = load(36);
  await copy.read({});
  await calls[0].answer({ insufficient_perms, result: { 36: named('spa') } });
  expect(heard).toEqual(expected);
});

test('a view that its asker has left open gets its module in the name of the next one', async () => {
  vi.spyOn(vrel.firebase.auth, 'getToken').mockImplementation((tell: any) => tell('token'));
  onTestFinished(() => void Object.assign(vrel.firebase.auth, { user: null }));
  signIn('mira');
  const calls = slowServers();
  const heard = load(35);
  await copy.read({});
  signIn('leo');
  await calls[0].answer({ result: { 35: named('for mira') } });
  expect([heard, loader.isShown(), calls.length]).toEqual([[], true, 2]);
  await calls[1].answer({ result: { 35: named('for leo') } });
  expect([heard, loader.isShown()]).toEqual([['for leo'], false]);
});

test('a module that only the copy has brought is asked for when it is opened', async () => {
  const calls = slowServers();
  load(40);
  await copy.read({ 40: named('old'), 41: named('for members') });
  await calls[0].answer({ result: { 40: named('new') } });
  expect([load(40), load(41), load(41), calls.length]).toEqual([['new'], ['for members'], ['for members'], 2]);
  await calls[1].answer({ auth_required: true });
  expect([Object.keys(copy.written), $('.vrelModal').length]).toEqual([['40'], 0]);
});
