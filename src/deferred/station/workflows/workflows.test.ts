import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { drawn } from '../../../../journeys/support/unit/forms';
import { startStation } from '../../../../journeys/support/unit/station-frame';
import type { StationForm, StationWorkflow } from './definition';

declare let localCache: Record<string, any>;

const { station } = vrel.platforms;
const { workflows } = station;
const HOSTILE = '<img src=x onerror=alert(1)>';

/** The module `notes` stands in a block of its own, with the record "a" and its entry. */
function openNotes(form: StationForm, record: object = { title: 'Order ice', level: '1' }, variants = {}) {
  startStation();
  const records: Record<string, any> = { a: record };
  const cols = drawn({ title: { required: 1 }, level: {}, delete: { type: 'delete', noQuestion: 1 } });
  station.forms.notes = { default: { title: 'Note', cols, ...form }, ...variants };
  station.example_data.notes = records;
  station.simulate = {
    save(_module, data, id = 'new') {
      records[id] = { ...records[id], ...data };
      return id;
    },
    delete: (_module, id = '') => delete records[id],
  };
  const block = station.helpers.new.container(12, 'auto', 'notes').attr('data-module-id', 'notes');
  station.modules.all.init('notes', 'table', block, {});
  const entry = station.helpers.modules.entry.new('notes', 'table', 'a').appendTo(block);
  vrel.react.react(block);

  const heard = vi.fn();
  kesto_register_station_workflow_callback('tell', heard);
  const alerted = vi.spyOn(globalThis, 'alert').mockImplementation(() => {});
  return { records, block, entry, heard, alerted };
}

const tell = (...callback_data: string[]): StationWorkflow => ({ type: 'callback', callback: 'tell', callback_data });
const save = (setValues: object, more = {}): StationWorkflow => ({ type: 'save', setValues, ...more });
const dialogs = () => $('.vrelModal');
const fields = () => Array.from(dialogs().find('.vrel-form-block'), ({ dataset }) => dataset.col);
const field = (key: string) => dialogs().find(`[data-col="${key}"] input`);
const press = (text: string) =>
  dialogs()
    .find('[role="button"]')
    .filter((_index, button) => $(button).text().includes(text))
    .last()
    .trigger('click');

describe('a trigger', () => {
  test('offers its actions, and runs the one that is chosen', () => {
    const click = [
      { type: 'click_save', button_label: 'label:done', setValues: { level: 0 } },
      { type: 'edit', button_label: () => ({ en: 'Change' }), button_type: 'list', button_subtext: 'all of it' },
      { type: 'edit', button_label: 'Never', condition: () => 0 },
    ];
    const { entry, records } = openNotes({ workflows: { click }, query: [{ level: 1 }] });
    entry.trigger('click');
    expect(Array.from($('.workflow-action'), (one) => one.textContent)).toEqual(['Done', 'Changeall of it']);
    press('Change');
    expect([dialogs().length, field('title').val()]).toEqual([1, 'Order ice']);
    press('Cancel');

    entry.trigger('click');
    press('Done');
    expect([records.a.level, entry[0].isConnected, dialogs().length]).toEqual([0, false, 0]);
  });

  test('runs a single action at once, but not for the second half of a double click', () => {
    const opened = vi.spyOn(globalThis, 'external').mockImplementation(() => {});
    const click = [{ type: 'link', link: 'https://example.com/', workflow: 'seen' }];
    const { entry, records } = openNotes({ workflows: { click, seen: [save({ level: 2 })] } });
    for (const detail of [1, 2]) entry.trigger($.Event('click', { detail }));
    expect([opened.mock.calls, records.a.level, dialogs().length]).toEqual([[['https://example.com/']], 2, 0]);
  });

  test('gives a callback the values that it names, and leaves the click to the form', () => {
    const click = [tell('$$level$$', 'plain', '$$ALL_DATA$$')];
    const { entry, heard } = openNotes({ workflows: { click } }, { level: 0 });
    entry.trigger('click');
    const context = expect.objectContaining({ module: 'notes', form: 'default', edit_id: 'a' });
    expect(heard).toHaveBeenCalledExactlyOnceWith(context, '', '{"level":0,"ID":"a"}');
    expect(fields()).toContain('title');
  });

  test('runs all dependencies of a workflow, also when the first holds it back', () => {
    const go = [save({ title: 'Lost' }, { dependencies: ['nothing', 'mark'] })];
    const { records } = openNotes({ workflows: { go, mark: [save({ level: 5 })] } });
    expect(workflows.hasWorkflow('notes', 'default', '', 'go', { edit_id: 'a', data: records.a })).toBe(false);
    expect(records.a).toEqual({ title: 'Order ice', level: 5 });
  });

  test.each([
    ['AND', { level: 1, gone: null }, true],
    ['AND', { level: 1, title: 'Other' }, false],
    ['OR', { level: true, title: 'Other' }, true],
    ['AND', {}, true],
    ['OR', {}, false],
    ['and', { level: 1 }, false],
  ])('branches when %s holds for %j: %s', (match_type, values, passes) => {
    const step = { type: 'match_value', match_type, values, match: ['notes:other:hit'], break_on_match: '1' };
    const other = { workflows: { hit: [tell('$$title$$')] } };
    const { heard } = openNotes({ workflows: { go: [step, tell('$$level$$')] } }, undefined, { other });
    expect(workflows.hasWorkflow('notes', 'default', '', 'go', { edit_id: 'a' })).toBe(passes);
    expect(heard.mock.calls.map(([, value]) => value)).toEqual([passes ? 'Order ice' : '1']);
  });

  test('skips what has no handler, form or record, and goes on', () => {
    const broken = [{ type: 'toString' }, { type: 'formButton' }, save({}), { type: 'match_value', values: { a: 1 } }];
    const { heard } = openNotes({ workflows: { go: [...broken, { type: 'callback', callback: 'nobody' }, tell()] } });
    const warned = vi.spyOn(console, 'warn').mockImplementation(() => {});
    expect(workflows.hasWorkflow('notes', 'default', '', 'go')).toBe(false);
    expect([warned.mock.calls.length, heard.mock.calls.length]).toEqual([5, 1]);
  });

  test('fills a further form from the record, and follows up on the clicked one', () => {
    const data = { title: '$$title$$', level: 'NOW++60' };
    const step = { type: 'form', module: 'notes', form: 'default', data, autoSave: 1, onSuccess: [save({ level: 9 })] };
    const { entry, records } = openNotes({ workflows: { click: [step] } });
    entry.trigger('click');
    expect(records).toEqual({
      a: { title: 'Order ice', level: 9 },
      new: { title: 'Order ice', level: String(time.timestamp.UTC() + 60) },
    });
  });

  test('shows cached values in a popup as text, and says which it lacks', () => {
    const blank = (source: string) => `<div data-source="${source}" data-source-id="$$level$$" data-col="name">?</div>`;
    const click = [{ type: 'click_popup', html: blank('rooms') + blank('guests') + blank('nowhere') }];
    const { entry, alerted } = openNotes({ workflows: { click } });
    localCache.rooms = { 1: { name: HOSTILE } };
    localCache.guests = [{ 1: { name: 'Mira' } }, {}];
    entry.trigger('click');
    expect([$('[data-source]').text(), dialogs().length, alerted.mock.calls.length]).toEqual([`${HOSTILE}Mira?`, 1, 1]);
  });
});

describe('a form', () => {
  test.each([
    ['adds to the default one', 1, ['title', 'level', 'room', 'delete']],
    ['stands alone', 0, ['room']],
  ])('%s', (_what, inherit, shown) => {
    openNotes({}, undefined, { quick: { inherit, title: 'Unused', cols: drawn({ room: {} }) } });
    workflows.new('notes', 'quick');
    expect([fields(), dialogs().find('h2').text()]).toEqual([shown, 'Note']);
  });

  test('makes a record, which its block shows, and then asks nothing more', () => {
    const steps = [{ type: 'edit' }, tell('$$title$$'), save({ level: 7 })];
    const { block, heard } = openNotes({ view: 'table', workflows: { new: steps } });
    block.find('.custom-icon').trigger('click');
    field('title').val('Sweep');
    press('Create');
    expect([block.find('table [data-id="new"]').text(), dialogs().length]).toEqual(['Sweep7', 0]);
    expect(heard).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ edit_id: 'new' }), 'Sweep');
  });

  test('has a button that makes a record of its own kind, which its block shows too', () => {
    const quick = { type: 'formButton', formButton_opts: { button_label: 'Urgent', on: { click: ['keep'] } } };
    const { block } = openNotes({ workflows: { new: [quick], keep: [save({ level: 3 })] } });
    workflows.new('notes', 'default', '', { data: { title: 'Sweep' } });
    press('Urgent');
    expect(block.find('[data-id="new"] .module-value').text()).toBe('Sweep3');
  });

  test.each(['Save', 'Raise'])('changes only what staff have touched, by its button "%s" too', (name) => {
    const raise = { type: 'formButton', formButton_opts: { button_label: 'Raise', on: { click: ['keep'] } } };
    const state = { type: 'select', values: { open: 'Open', done: 'Done' } };
    const cols = drawn({ title: {}, state, due: { type: 'date' }, room: state });
    const due = 1768469400;
    const before = { title: 'Order ice', state: 'open', due, room: 'gone' };
    const { entry, records } = openNotes({ cols, workflows: { edit: [raise], keep: [save({})] } }, before);
    const keep = vi.spyOn(station.simulate as any, 'save');
    entry.trigger('click');
    records.a = { ...before, state: 'done' }; // in another tab
    field('title').val('Order more ice').trigger('keyup');
    press(name);
    const after = { title: 'Order more ice', state: 'done', due, room: 'gone' };
    expect(keep.mock.calls).toEqual([['notes', after, 'a']]);
  });

  test('closes when its record is deleted', () => {
    const { entry, records } = openNotes({});
    entry.trigger('click');
    press('Delete');
    expect([records, entry[0].isConnected, dialogs().length]).toEqual([{}, false, 0]);
  });

  test('brings back the entry of a record that was deleted while it was open', () => {
    const { block, entry, records } = openNotes({});
    const { save: keep } = station.simulate as any;
    Object.assign(station.simulate as object, { save: (...given: any[]) => void keep(...given) }); // returns no id
    entry.trigger('click');
    delete records.a;
    vrel.react.react(block);
    press('Save');
    expect(block.find('[data-id="a"] .module-value').text()).toBe('Order ice1');
  });

  const full = (): never => {
    throw new Error('Full');
  };
  test.each([
    ['nobody keeps records', undefined],
    ['the plug-in fails that keeps them', { save: full, delete: full }],
  ])('keeps what was typed when %s', (_why, simulate) => {
    openNotes({});
    station.simulate = simulate;
    vrel.try(() => workflows.new('notes', 'default', '', { data: { title: 'Sweep' }, autoSave: true }));
    expect([field('title').val(), $('.popup-classic').length]).toEqual(['Sweep', 1]);
  });

  test('of a system module hands its values over', () => {
    const { records, alerted } = openNotes({});
    const system_module_onCreate = vi.fn();
    station.forms.bookings = { default: { cols: drawn({ name: {} }) }, own: { inherit: 1, system_module_onCreate } };
    for (const name of ['own', 'default']) workflows.new('bookings', name, '', { data: { name: 'Mira' }, autoSave: 1 });
    expect(system_module_onCreate).toHaveBeenCalledExactlyOnceWith({ name: 'Mira' });
    expect(alerted.mock.calls).toEqual([['system_module bookings missing system_module_onCreate in form: default']]);
    expect(Object.keys(records)).toEqual(['a']);
  });

  test('has a button that wants a second press in time, and triggers that are there', () => {
    const button = (button_label: string, more: object) => ({
      type: 'formButton',
      formButton_opts: { button_label, ...more },
    });
    const edit = [
      button('Broken', { on: { click: ['keep', 'x', 'y'] } }),
      button('Raise', { button_secure: 1, setValues: [{ level: 3 }], on: { click: ['keep'] } }),
    ];
    const { entry, records, alerted } = openNotes({ workflows: { edit, keep: [save({})] } });
    entry.trigger('click');
    press('Broken');
    expect(alerted).toHaveBeenCalledExactlyOnceWith('missing some handlers -- x,y');
    press('Raise');
    vi.advanceTimersByTime(3500);
    press('Raise');
    expect(records.a.level).toBe('1');
    press('Are you sure?');
    expect([records.a.level, dialogs().length]).toEqual([3, 0]);
  });
});

describe('an entry', () => {
  const NOON = 1768474800;

  test.each([
    [{ type: 'text' }, HOSTILE, HOSTILE],
    [{ type: 'text', multilanguage: 1 }, '{"en":"Clean pool"}', 'Clean pool'],
    [{ type: 'textarea' }, `One<br>${HOSTILE}`, `One\n${HOSTILE}`],
    [{ type: 'textarea', tiny: 1 }, '<b onclick="x()">Bold</b>', 'Bold'],
    [{ type: 'select', values: { a: { en: 'First' } } }, 'a', 'First'],
    [{ type: 'select', values: {} }, HOSTILE, HOSTILE],
    [{ type: 'select', values: 'countries' }, 'DE', 'Germany'],
    [{ type: 'list', values: 'languages' }, 'de,fr', 'GermanFrench'],
    [{ type: 'grid', values: { a: { icon: 'ion-home', label: 'Home' } } }, 'a', 'Home'],
    [{ type: 'grid', values: { a: { label: 'Home' } } }, 'gone', 'gone'],
    [{ type: 'grid', values: 'localCache', localCache_show_id: 1 }, 7, '#7'],
    [{ type: 'date' }, '15.01.2026', '15.01.2026'],
    [{ type: 'date', return_UTC_timestamp: 1 }, NOON - 12 * 3600, '15.01.2026'],
    [{ type: 'date' }, null, 'Kein Datum'],
    [{ type: 'date' }, 0, 'Kein Datum'],
    [{ type: 'date' }, '', ''],
    [{ type: 'date' }, 'ask Mr. Keller', 'ask Mr. Keller'],
    [{ type: 'hidden' }, NOON, '15.01.2026 12:00'],
  ])('shows %j with %j', (column, value, shown) => {
    const zone = timezone;
    onTestFinished(() => void Object.assign(globalThis, { timezone: zone }));
    timezone = 'Europe/Zurich';
    const { entry } = openNotes({ cols: { created_date: column } }, { created_date: value });
    expect([entry.find('.module-value').text().trim(), entry.find('img, [onclick]').length]).toEqual([shown, 0]);
  });

  test('stays with its record, whatever the columns are called', () => {
    const cols = { id: { type: 'id' }, 'a "b"': { type: 'text', label: 'Odd' }, secret: { type: 'hidden' } };
    const { block, entry } = openNotes({ cols }, { id: '', 'a "b"': 'one', secret: 'two', other: 'three' });
    vrel.react.react(block);
    expect([entry[0].isConnected, entry.text(), entry.attr('data-secret')]).toEqual([true, 'Oddone', 'two']);
  });

  test('loses what its record has lost', () => {
    const { block, entry, records } = openNotes({});
    records.a = { title: 'Order ice' };
    vrel.react.react(block);
    expect([entry.find('.module-value').text(), entry.attr('data-level')]).toEqual(['Order ice', undefined]);
  });

  test('of the form "table" leaves clicks to its buttons', () => {
    const table = { view: 'table', btns: [{ label: 'Raise', click: 'raise' }] };
    const { entry } = openNotes({ workflows: { raise: [save({ level: 2 })] } }, undefined, { table });
    entry.trigger('click').find('.kesto-btn').trigger('click');
    expect([entry.find('.notes-level').text(), dialogs().length]).toEqual(['2', 0]);
  });
});
