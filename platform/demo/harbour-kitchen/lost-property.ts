// Module 7: what guests have left behind. Its screens are made in the designer, on one template.

type Marks = Record<string, string | number>;

const MODULE = '7';
const TABLE = `_custom_module_${MODULE}`;
const [NAME, PLACE, STATUS, PHOTO] = ['name', 'place', 'status', 'photo'].map((column) => `${TABLE}_${column}`);

const words = (en: string, de: string): string => JSON.stringify({ en, de });
const plays = (workflowId: number) => ({ moduleId: MODULE, workflowId: String(workflowId) });
const when = (key: string, operator: string, comparison: string) => [{ [key]: { operator, comparison } }];
const IS_WAITING = when(STATUS, 'equal', 'waiting');
const FOR_STAFF = when('staff', 'equal', '1');

// Markup and styles as the designer writes them.

function box(id: string, content: string | string[] = '', { class: classes = '', ...marks }: Marks = {}): string {
  const data = Object.entries({ id, designer: id, ...marks }).map(([name, value]) => `data-${name}="${value}"`);
  return `<div class="kesto-htmlgen-ele ${classes}" ${data.join(' ')}>${[content].flat().join('')}</div>`;
}

const text = (id: string, en: string, de: string, marks?: Marks): string =>
  box(id, `<kesto-htmlgen-ele data-locale='${words(en, de)}'></kesto-htmlgen-ele>`, marks);

const value = (column: string, designer: string): string =>
  box(`${column}-row`, box(`${column}-val`, '%value%'), { designer });

const styles = (rules: Record<string, string>) =>
  Object.fromEntries(Object.entries(rules).map(([designer, css]) => [`${designer}::css`, css]));

const BUTTON = { element: 'button' };
const OF_TEMPLATE = { template: 1 };
const HOURS = { element: 'components', creator: 72 };

const frame = {
  view_type: 'custom',
  view_name: words('Frame', 'Rahmen'),
  html: {
    1024: [
      box('head', [
        text('lead', 'Lost property', 'Fundbüro'),
        text('menu', 'Menu', 'Menü', { element: 'kesto-flow-sidebar-toggle' }),
      ]),
      box(
        'panel',
        [
          text('to-list', 'Found things', 'Fundsachen'),
          text('to-help', 'How it works', 'So geht es'),
          text('to-table', 'As a table', 'Als Tabelle'),
          box('panel-hours', '', HOURS),
        ],
        { class: 'kesto-flow-sidebar' },
      ),
      box('content'),
    ].join(''),
  },
  styles: {
    1024: styles({
      'kesto-htmlgen-container': 'float: none; display: block; max-width: 50em',
      head: 'display: flex; flex-wrap: wrap; align-items: center; justify-content: space-between; gap: 12px',
      lead: 'flex: 1 1 8em; color: var(--soft); font-size: var(--type-name)',
      menu: `padding: 12px 20px; border-radius: var(--corner-pill); background: var(--tint); cursor: pointer;
        font-weight: var(--weight-button)`,
      'panel .pointer': `padding: 14px 0; border-bottom: 1px solid var(--line); font-size: var(--type-name);
        font-weight: var(--weight-button)`,
    }),
  },
  elementArguments: {
    'to-list': { click: plays(704) },
    'to-help': { click: plays(705) },
    'to-table': { click: plays(706), normal_condition: FOR_STAFF },
  },
};

const framed = (lead: [en: string, de: string], content: string[]) => ({
  1024: box('head', text('lead', ...lead, OF_TEMPLATE), OF_TEMPLATE) + box('content', content, OF_TEMPLATE),
});

const list = {
  view_type: 'custom',
  view_name: words('Found things', 'Fundsachen'),
  template: '70',
  realtime: 1,
  html: framed(
    ['Found in our house', 'Bei uns gefunden'],
    [
      box(
        'found',
        [
          box('search', '<input readonly>', { element: 'datasource_search' }),
          text('report', 'Report a find', 'Fund melden', BUTTON),
          box(
            `dataSource-block-${MODULE}`,
            [
              value(PHOTO, 'photo'),
              box('about', [value(NAME, 'name'), value(PLACE, 'place')]),
              text('mine', 'That’s mine', 'Gehört mir', BUTTON),
              text('gone', 'Back home', 'Wieder daheim'),
              text(`dataSource-no-results-container-${MODULE}`, 'Nothing was found.', 'Nichts gefunden.', {
                designer: 'none',
              }),
            ],
            { 'event-enabled-swipeleft': 1 },
          ),
        ],
        { element: 'dataSources' },
      ),
    ],
  ),
  styles: {
    1024: styles({
      found: 'display: flex; flex-wrap: wrap; column-gap: 12px',
      'found > *': 'flex: 1 1 100%; min-width: 0',
      'found > [data-id=search]': 'flex: 99 1 14em',
      'found > [data-id=report]': 'flex: 1 1 auto; margin: 12px 0 4px',
      'found > [data-datasource-row]': `display: flex; flex-wrap: wrap; align-items: center; gap: 4px 12px; padding: 12px 0;
        border-bottom: 1px solid var(--line)`,
      photo: `width: 56px; height: 56px; overflow: hidden; border-radius: var(--corner);
        background: var(--tint) url(/media/demo/tag.svg) center / 28px no-repeat`,
      'photo img': 'width: 56px; height: 56px; max-height: none; object-fit: cover',
      about: 'flex: 1 1 6em',
      name: 'font-size: var(--type-name); font-weight: var(--weight-title); line-height: 1.2',
      place: 'color: var(--soft); font-size: var(--type-note)',
      mine: 'padding: 0 12px; font-size: var(--type-text)',
      gone: 'color: var(--soft)',
      none: 'padding: 32px 0; color: var(--soft); text-align: center',
    }),
  },
  elementArguments: {
    found: { moduleId: MODULE },
    search: { placeholder: words('What have you lost?', 'Was vermissen Sie?') },
    report: { click: plays(701) },
    [`dataSource-block-${MODULE}`]: { click: plays(702), swipeLeft: plays(703) },
    [`${PHOTO}-val`]: { dataType: 'image' },
    mine: { click: plays(703), button_condition: IS_WAITING },
    gone: { button_condition: when(STATUS, 'is_not', 'waiting') },
  },
};

const hours = {
  view_type: 'custom',
  view_name: words('Opening hours', 'Öffnungszeiten'),
  html: {
    1024:
      text('hours-title', 'At the front desk', 'An der Rezeption') +
      text('hours-text', 'Every day, {hours (LET:7:1::)}', 'Täglich, {hours (LET:7:1::)}'),
  },
  styles: {
    1024: styles({
      'kesto-htmlgen-container': 'margin-top: 20px; padding: 16px; border-radius: var(--corner); background: var(--tint)',
      'hours-title': 'font-weight: var(--weight-title)',
    }),
  },
};

const KEPT_UNTIL = `<b></b><script>
  $('[data-id="until"] b').text(new Date(Date.now() + 90 * 864e5).toLocaleDateString(languages.activeLang, { dateStyle: 'long' }))
</script>`;

const help = {
  view_type: 'custom',
  view_name: words('How it works', 'So geht es'),
  template: '70',
  html: framed(
    ['How it works', 'So geht es'],
    [
      text(
        'for-guests',
        'Look for your thing in the list, press “That’s mine”, and fetch it from us.',
        'Suchen Sie Ihr Stück in der Liste, drücken Sie «Gehört mir» und holen Sie es bei uns ab.',
      ),
      text(
        'for-staff',
        'Tap a find to correct it. Swipe it to the left when its owner has come.',
        'Tippen Sie auf einen Fund, um ihn zu ändern. Wischen Sie ihn nach links, wenn er abgeholt wird.',
      ),
      text('kept', 'What is found today, we keep until', 'Was heute gefunden wird, bleibt bei uns bis zum'),
      box('until', '', { element: 'code' }),
      box('hours', '', HOURS),
    ],
  ),
  styles: { 1024: styles({ 'content > [data-id^=for-]': 'margin: 16px 0', until: 'font-size: var(--type-large)' }) },
  elementArguments: {
    'for-guests': { normal_condition: when('staff', 'is_not', '1') },
    'for-staff': { normal_condition: FOR_STAFF },
    until: { text: KEPT_UNTIL },
  },
};

const table = {
  view_type: 'table',
  view_name: words('Lost property', 'Fundbüro'),
  realtime: 1,
  search: 1,
  sortby: 1,
  shrink: 1,
  buttons_size: 3,
  top_buttons: [
    { id: 'report', title: words('Report a find', 'Fund melden'), icon: 'ion-plus', workflow: plays(701) },
    { id: 'list', title: words('As a list', 'Als Liste'), workflow: plays(704) },
  ],
  row_buttons: [
    { id: 'edit', title: words('Edit', 'Ändern'), workflow: plays(702) },
    { id: 'return', title: words('Hand over', 'Aushändigen'), button_condition: IS_WAITING, workflow: plays(703) },
  ],
};

const PLACES = {
  terrace: words('Terrace', 'Terrasse'),
  restaurant: words('Restaurant', 'Restaurant'),
  spa: words('Spa', 'Spa'),
  boat: words('On a boat', 'Auf einem Boot'),
};
const STATUSES = { waiting: words('Waiting', 'Wartet'), returned: words('Back home', 'Wieder daheim') };

const column = (name: string, type: string, label: string, more = {}) => ({
  [name]: { name, target: name, type, label, new: 1, edit: 1, ...more },
});

const cols = {
  ...column(NAME, 'text', words('Thing', 'Gegenstand'), { required: 1, qable_size: 3 }),
  ...column(PLACE, 'select', words('Found at', 'Fundort'), { values: PLACES }),
  ...column(STATUS, 'select', 'Status', { values: STATUSES, new: 0 }),
  ...column(PHOTO, 'photo_upload', words('Photo', 'Foto'), { file_accept: 'image/png;image/jpeg' }),
};

const form = { moduleId: MODULE, form: '1', update_datasource: 1 };
const alone = (id: number, flow: object) => ({ [id]: { workflow_type: 'button', flows: { [`${id}1`]: flow } } });

const workflows = {
  ...alone(701, { flow_type: 'form', ...form }),
  ...alone(702, { flow_type: 'editForm', ...form }),
  703: {
    workflow_type: 'button',
    flows: {
      7031: { flow_type: 'are_you_sure', customText: words('It leaves our shelf.', 'Das Stück verlässt unser Regal.') },
      7032: {
        flow_type: 'edit',
        flow_chain: '7031',
        flow_condition: 'onSuccess',
        moduleId: MODULE,
        noLoader: 1,
        standIn: { set: { [STATUS]: 'returned' } },
      },
    },
  },
  ...alone(704, { flow_type: 'loadView', viewId: '71' }),
  ...alone(705, { flow_type: 'loadView', viewId: '73' }),
  ...alone(706, { flow_type: 'loadView', viewId: '74' }),
};

const THINGS = ['umbrella', 'scarf', 'sunglasses', 'backpack', 'cap', 'notebook', 'gloves', 'water bottle', 'jacket'];
const COLOURS = ['Blue', 'Red', 'Black', 'Green', 'Yellow', 'Grey', 'White'];

const rows = Array.from({ length: 45 }, (_row, index) => ({
  id: String(index + 1),
  [NAME]: `${COLOURS[index % COLOURS.length]} ${THINGS[index % THINGS.length]}`,
  [PLACE]: Object.keys(PLACES)[index % 4],
  [STATUS]: index % 6 === 4 ? 'returned' : 'waiting',
  [PHOTO]: '',
  created_date: String(1768400000 - index * 40000),
}));

export default {
  modules: {
    [MODULE]: {
      cols,
      variables: { 1: { variable_value: '7:00–22:00' } },
      views: { 70: frame, 71: list, 72: hours, 73: help, 74: table },
      workflows,
    },
  },
  moduleRows: { [TABLE]: Object.fromEntries(rows.map((row) => [row.id, row])) },
  newRows: { [TABLE]: { [STATUS]: 'waiting' } },
  forms: { [`GC-M${MODULE}F1`]: { struct: cols, opts: { title: words('Find', 'Fund') } } },
};
