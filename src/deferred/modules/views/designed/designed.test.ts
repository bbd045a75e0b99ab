import { expect, onTestFinished, test, vi } from 'vitest';
import {
  contextOf,
  moduleWith,
  openView,
  settle,
  slowServers,
  withModules,
} from '../../../../../journeys/support/unit/modules';
import { signIn } from '../../../../../journeys/support/unit/running-app';
import { context } from '../../../expressions/context';

declare let localCache: Record<string, any>;

withModules();
window.$KESTO_REGISTER_QF_HTMLGENERATOR_MODULEID_GETTER = ['dataSources'];

const box = (id: string, content = '', marks = '') =>
  `<div class="kesto-htmlgen-ele" data-id="${id}" data-designer="${id}" ${marks}>${content}</div>`;
const words = (text: string) => `<kesto-htmlgen-ele data-locale='{"en":"${text}"}'></kesto-htmlgen-ele>`;
const is = (comparison: string, more = {}) => ({ operator: 'equal', comparison, ...more });
const PLAYS = { moduleId: 3, workflowId: 7 };

test('a view stands in its template, shows components and follows conditions, and its module stays as it came', () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const component = (id: string) => box(id, '', 'data-element="components" data-creator="3"');
  const views = {
    1: {
      template: 2,
      html: {
        1024: box(
          'frame',
          words('Hi {n (URI:name:::)}') + component('a') + component('b') + box('no', 'x'),
          'data-template="1"',
        ),
      },
      styles: { 1024: { 'frame::color': 'red' } },
      elementArguments: { no: { normal_condition: [{ name: is('Ann') }] } },
    },
    2: {
      html: { 1024: box('frame', words('Title'), 'style="top:1px" tabindex="1"') },
      styles: { 1024: { 'frame::color': 'blue' } },
      elementArguments: { no: [] }, // as some servers write an empty record
    },
    3: {
      html: { 1024: box('inner', words('.') + component('again')) },
      styles: { 1024: { 'kesto-htmlgen-container::top': '1px' } },
    },
  };
  moduleWith([], { views });
  const before = JSON.stringify(views);
  const { container, instanceId } = openView(1, { parameters: { name: '<b>Tom</b>' } });
  const styles = $(`#${instanceId}`).text();
  expect([container.text(), container.find('[style], [tabindex], b').length]).toEqual(['Hi <b>Tom</b>..', 0]);
  expect([/blue/.test(styles), /red/.test(styles), /"a"\]\{ top/.test(styles), /"b"\]\{ top/.test(styles)]).toEqual([
    true,
    false,
    true,
    true,
  ]);
  expect(JSON.stringify(views)).toBe(before);
});

test.each([
  [9, {}, 'NA-VCM'],
  [1, { room: true }, 'MUP-VCM'],
  [1, { room: 0 }, 'here'],
])('view %i with %o shows "%s"', (viewId, parameters, text) => {
  globalThis.$PARAMETERS = parameters;
  moduleWith([], { views: { 1: { required_url_parameters: ['room'], html: { 1024: 'here' } } } });
  expect(openView(viewId).container.text()).toContain(text);
});

test('the parameters of an opening are there for its view and its first workflow, also after a reset', async () => {
  const room = words('{r (URI:room:::)}');
  const view = { required_url_parameters: ['room'], onLoad: { workflowId: 7 }, html: { 1024: room } };
  moduleWith([{ flow_type: 'query' }], { views: { 1: view } });
  const calls = slowServers();
  const { container } = openView(1, { parameters: { room: '5' }, reset_parameters: 1 });
  await settle();
  expect([container.text(), contextOf(calls[0]).URI]).toEqual(['5', { room: '5' }]);
});

test.each([
  ['CH', 'half typed', ''],
  ['DE', '', 'Grüezi'],
])('a profile from %s that comes late has a view drawn anew only if that shows more', (country, typed, shown) => {
  const { auth } = vrel.firebase;
  signIn('mira');
  onTestFinished(() => void Object.assign(auth, { user: null, isProfileLoaded: false, user_data: { profile: {} } }));
  const html = { 1024: box('search', '<input>') + box('hello', 'Grüezi') };
  moduleWith([], {
    views: { 1: { html, elementArguments: { hello: { normal_condition: [{ COUNTRY: is('DE') }] } } } },
  });
  const { container, instanceId } = openView();
  container.find('input').val('half typed');
  Object.assign(auth, { isProfileLoaded: true, user_data: { profile: { country } } });
  auth.callbacks.userDataLoaded[instanceId]();
  expect([container.find('input').val(), container.text()]).toEqual([typed, shown]);
});

function openSource(more = '') {
  const row =
    box('n-row', box('n-key') + box('n-val', '%value% kg')) +
    box('gone-row', 'x') +
    box('finish', 'F', 'data-element="button"') +
    more;
  const block = box('dataSource-block-3', row + box('dataSource-no-results-container-3', 'None'));
  const html = {
    1024: box(
      'ds',
      box('search', '<input readonly>', 'data-element="datasource_search"') + block,
      'data-element="dataSources"',
    ),
  };
  const elementArguments = {
    ds: {},
    'dataSource-block-3': { click: { ...PLAYS, workflowId: 8 } },
    finish: { click: PLAYS, button_condition: [{ status: is('open') }] },
  };
  moduleWith([{ flow_type: 'query' }], {
    views: { 1: { html, elementArguments } },
    workflows: { 8: { workflow_type: 'x', flows: { 1: { flow_type: 'query' } } } },
  });
  const calls = slowServers();
  const { container } = openView();
  const shown = () =>
    container
      .find('[data-block-unique-id]')
      .not('.displayNone')
      .get()
      .map((one) => $(one).clone().find('.displayNone').remove().end().text());
  return { calls, container, shown };
}
const page = (rows: object) => ({
  id: 'GC-M3V1Dds',
  result: [rows, { n: { type: 'text', label: 'Weight ' }, status: {} }],
});

test('rows show their values and follow them, and only the innermost element answers a click', async () => {
  const { calls, container, shown } = openSource();
  await calls[0].answer(page({ 18: { n: '<i>2', status: 'open' }, 17: { n: '1', status: 'open' } }));
  expect(shown()).toEqual(['Weight 1 kgF', 'Weight <i>2 kgF']);

  expect(container.find('[role="button"] [role="button"]')).toHaveLength(0);
  const other = container.find('[data-id="17"] [data-id="n-val"]')[0];
  container.find('[data-id="18"] [data-id="finish"]').trigger('click');
  localCache['GC-M3V1Dds'][0][18].status = 'done';
  await settle();
  expect([shown(), other.isConnected]).toEqual([['Weight 1 kgF', 'Weight <i>2 kg'], true]);
  container.find('[data-id="18"]').trigger('click');
  await settle();
  container
    .find('[data-id="17"] > .pointer')
    .first()
    .trigger($.Event('keydown', { key: 'Enter' }));
  expect(calls.slice(1).map((call) => [call.fields.workflowId, contextOf(call)[1].DataSources])).toEqual([
    ['7', { id: '18', n: '<i>2', status: 'open', $moduleId: '3', $dataSource: 'GC-M3V1Dds' }],
    ['8', { id: '18', n: '<i>2', status: 'done', $moduleId: '3', $dataSource: 'GC-M3V1Dds' }],
    ['8', { id: '17', n: '1', status: 'open', $moduleId: '3', $dataSource: 'GC-M3V1Dds' }],
  ]);
});

test('a text in a row tells of that row, also after another one was clicked', async () => {
  const { calls, container, shown } = openSource(box('said', words(' = {n (V:ds:1:3:n)}, {n (V:ds:9:3:n)}')));
  // The view before this one shows the same rows, and one was clicked there.
  localCache['GC-M3V9Dds'] = [{ 17: { n: 'a' }, 18: { n: 'b' } }];
  context.PushToGCData(9, 'DataSources', { n: 'b' });
  await calls[0].answer(page({ 17: { n: '1' }, 18: { n: '2' } }));
  container.find('[data-id="18"]').trigger('click');
  localCache['GC-M3V1Dds'][0][17].n = '3';
  await settle();
  expect(shown()).toEqual(['Weight 3 kg = 3, b', 'Weight 2 kg = 2, b']);
});

test('a view may wait outside the page before it is shown, and ends when it has left it', async () => {
  const resizes = (): number => ($ as any)._data(window, 'events')?.resize?.length ?? 0;
  const before = resizes();
  const { calls, container, shown } = openSource();
  container.detach();
  await calls[0].answer(page({ 17: { n: '1' } }));
  await settle(2000);
  container.appendTo(document.body);
  localCache['GC-M3V1Dds'][0][17].n = '2';
  await settle(2000);
  expect([shown(), resizes()]).toEqual([['Weight 2 kg'], before + 1]);
  container[0].remove(); // as plug-ins do that don't use `$`
  await settle(2000);
  expect(resizes()).toBe(before);
});

test('a view that is drawn anew keeps its height until its rows are back, and no longer', async () => {
  const { calls, container } = openSource();
  await calls[0].answer(page({ 17: { n: '1' } }));
  container.trigger('refresh');
  await settle(3000);
  const isHeld = (): boolean => !!container[0].style.minHeight;
  const before = isHeld();
  await calls[calls.length - 1].answer(page([]));
  expect([before, isHeld()]).toEqual([true, false]);
});

test('what a row or the view around it lets press stays reachable, whatever buttons a list or component brings', async () => {
  const component = box('part', '', 'data-element="components" data-creator="3"');
  const list = box(
    'ds',
    box('dataSource-block-3', box('n-row', box('n-val')) + component),
    'data-element="dataSources"',
  );
  const click = { click: PLAYS };
  moduleWith([{ flow_type: 'query' }], {
    views: {
      1: {
        html: { 1024: box('around', box('title', 'All') + list) },
        elementArguments: { around: click, ds: {}, 'dataSource-block-3': click },
      },
      3: { html: { 1024: box('inner', 'Call') }, elementArguments: { inner: click } },
    },
  });
  const calls = slowServers();
  const { container } = openView();
  await calls[0].answer(page({ 17: { n: 'Key' }, 18: { n: 'Hat' } }));
  const named = container.find('[data-datasource-row]').find('[role="button"]').addBack('[role="button"]').get();
  expect(named.map((one) => one.getAttribute('aria-label') ?? one.textContent)).toEqual(['Key', 'Call', 'Hat', 'Call']);
  expect(container.find('[data-id="title"]').attr('role')).toBe('button');
  expect(container.find('[role="button"] [role="button"]')).toHaveLength(0);
});

test('buttons are what can be pressed and seen, and none tells of a value that its row hides', async () => {
  const untouched = box('untouched', 'Z', 'data-creator="Z"');
  const value = box('n-row', box('n-val'));
  const none = box('dataSource-no-results-container-3', 'None');
  const click = { click: PLAYS };
  const isOpen = { button_condition: [{ status: is('open') }] };
  moduleWith([{ flow_type: 'query' }], {
    views: {
      1: {
        html: {
          1024:
            untouched +
            box('ds', box('dataSource-block-3', box('call', 'Call') + value + none), 'data-element="dataSources"'),
        },
        elementArguments: { untouched: click, ds: {}, 'dataSource-block-3': click, call: click, 'n-row': isOpen },
      },
    },
  });
  const calls = slowServers();
  const { container } = openView();
  await calls[0].answer(page({ 17: { n: 'Key', status: 'done' }, 18: { n: 'Hat', status: 'open' } }));
  const rows = container.find('[data-datasource-row]');
  const buttons = () =>
    rows
      .find('[role="button"]')
      .addBack('[role="button"]')
      .get()
      .map((one) => [one.dataset.id, one.getAttribute('aria-label')]);
  expect(buttons()).toEqual([
    ['17', null],
    ['call', null],
    ['call', 'Call: Hat'],
    ['n-row', null],
  ]);
  expect([rows.filter('.pointer').length, container.children().children('[role="button"]').length]).toEqual([2, 0]);
});

test('a row shows what the script of a later one has changed in it', async () => {
  const lowCodeJs = "if (el.closest('[data-id=18]').length) localCache['GC-M3V1Dds'][0][17].n = 'changed'";
  const html = { 1024: box('ds', box('dataSource-block-3', box('n-row', box('n-val'))), 'data-element="dataSources"') };
  moduleWith([], { views: { 1: { html, elementArguments: { ds: {}, 'dataSource-block-3': { lowCodeJs } } } } });
  const calls = slowServers();
  const { container } = openView();
  await calls[0].answer(page({ 17: { n: 'first' }, 18: { n: 'second' } }));
  await settle();
  expect(
    container
      .find('[data-datasource-row]')
      .get()
      .map((row) => row.textContent),
  ).toEqual(['changed', 'second']);
});

test('a plug-in fills a value where it stands', async () => {
  const seen: unknown[] = [];
  const get = (value: JQuery) => void seen.push(value.closest('[data-id="ds"]').length);
  window.KestovaEngineFormTypeModifications = { text: { get } };
  const { calls } = openSource();
  await calls[0].answer(page({ 17: { n: 'Key' } }));
  window.KestovaEngineFormTypeModifications = {};
  expect(seen).toEqual([1]);
});

test('a search drops the answers to older ones, and a failure can be tried again', async () => {
  const { calls, container, shown } = openSource();
  container.find('input').val('sa').trigger('keyup');
  await settle(800);
  await calls[0].answer(page({ 17: { n: 'late' } }));
  await calls[1].answer({ pdo_error: 'x' });
  expect([shown(), container.find('.kesto-contentLoader-wrapper').length]).toEqual([[], 0]);
  container.find('.datasource-failed .kesto-btn').trigger('click');
  const again = calls[calls.length - 1];
  await again.answer(page({ 18: { n: 'found' } }));
  expect([again.fields['filters[search]'], again.fields.page, shown()]).toEqual(['sa', '1', ['Weight found kg']]);

  container.find('input').val('sax').trigger('keyup');
  await settle(800);
  await calls[calls.length - 1].answer(page([]));
  expect([shown(), container.find('.datasource-no-hits').text()]).toEqual([[], 'No results']);
});

test('the tables that its columns name are asked of the main servers too', async () => {
  const { calls, shown } = openSource();
  const room = { type: 'localCache', localCache: 'rooms', localCache_out: ['name'] };
  const n = { type: 'json', jsonData: { room: { ...room, label: 'Room ' } } };
  await calls[0].answer({ ...page([]), result: [{ 17: { n: { room: 2 } } }, { n }] });
  expect(calls[1].url).toContain('/api/v4/Content/Get');
  await calls[1].answer({ rooms: [{ 2: { name: 'Loft' } }, {}, 'c', ''] });
  expect(shown()).toEqual(['Room Loft kg']);
});

test('a document of a view has all rows, and neither buttons nor fields', async () => {
  const { calls, container } = openSource();
  await calls[0].answer(page({ 17: { n: 1, status: 'open' } }));
  const { workflows } = vrel.custom_modules.workflows;
  workflows.pdf_of_view.play?.(container.attr('data-gc-instance') as string, 3, 7, 1, { flow_type: 'x' }, {}, vi.fn());
  await calls[1].answer(page({ 18: { n: 2 } }));
  await calls[2].answer(page([]));
  const { html } = JSON.parse(contextOf(calls[3])[7][1].data);
  expect([calls[2].fields.page, $(html).text(), $(html).find('input').length]).toEqual([
    '3',
    'Weight 1 kgWeight 2 kg',
    0,
  ]);
});

test('two documents of one view are both made, also when it is drawn anew meanwhile', async () => {
  const { calls, container } = openSource();
  await calls[0].answer(page({ 17: { n: 1 } }));
  const { pdf_of_view } = vrel.custom_modules.workflows.workflows;
  for (const flow of [1, 2])
    pdf_of_view.play?.(container.attr('data-gc-instance') as string, 3, 7, flow, { flow_type: 'x' }, {}, vi.fn());
  container.trigger('refresh');
  await settle(1000);
  await calls[2].answer(page({ 17: { n: 1 } }));
  await calls[3].answer(page([]));
  const documents = Object.values<{ data: string }>(contextOf(calls[5])[7]);
  expect(documents.map(({ data }) => $(JSON.parse(data).html).text())).toEqual(['Weight 1 kg', 'Weight 1 kg']);
});

test('a data source without rows says so', async () => {
  const { calls, shown } = openSource();
  await calls[0].answer(page([]));
  expect(shown()).toEqual(['None']);
});
