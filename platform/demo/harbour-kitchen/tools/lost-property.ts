import { button, element, type Tool, text, words, workflow } from './designer';

// What guests have left behind. The screens are made in the designer, on one template.

const MODULE = '7';
const TABLE = `_custom_module_${MODULE}`;
const [NAME, PLACE, STATUS, PHOTO] = ['name', 'place', 'status', 'photo'].map((column) => `${TABLE}_${column}`);

const plays = (workflowId: number) => ({ moduleId: MODULE, workflowId: String(workflowId) });
const when = (key: string, operator: string, comparison: string) => [{ [key]: { operator, comparison } }];
const IS_WAITING = when(STATUS, 'equal', 'waiting');
const FOR_STAFF = when('staff', 'equal', '1');

const value = (column: string, designer: string): string =>
  element(`${column}-row`, '', element(`${column}-val`, '', '%value%'), { designer });

/** As the designer's box for style text of one's own stores them. */
const sheet = (rules: Record<string, string>) =>
  Object.fromEntries(Object.entries(rules).map(([designer, css]) => [`${designer}::css`, css]));

const OF_TEMPLATE = { template: 1 };
const HOURS = { creator: 72 };

const frame = {
  view_type: 'custom',
  view_name: words('Frame', 'Rahmen', 'Cadre'),
  html: {
    1024: [
      element('head', '', [
        text('lead', words('Title', 'Titel', 'Titre')),
        text('menu', words('Menu', 'Menü', 'Menu'), 'kesto-flow-sidebar-toggle'),
      ]),
      element(
        'panel',
        '',
        [
          text('to-list', words('Found items', 'Fundsachen', 'Objets trouvés')),
          text('to-help', words('How it works', 'So geht es', 'Comment ça marche')),
          text('to-table', words('As a table', 'Als Tabelle', 'En tableau')),
          text('to-tools', words('All tools', 'Alle Werkzeuge', 'Tous les outils')),
          element('panel-hours', 'components', '', HOURS),
        ],
        { class: 'kesto-flow-sidebar' },
      ),
      element('content', ''),
    ].join(''),
  },
  styles: {
    1024: sheet({
      'kesto-htmlgen-container': 'float: none; display: block; max-width: 50em; margin: auto',
      head: 'display: flex; flex-wrap: wrap; align-items: center; justify-content: space-between; gap: 12px',
      lead: 'flex: 1 1 8em; font-size: var(--type-large); font-weight: var(--weight-title)',
      menu: `padding: 11px 20px; border: 1px solid var(--edge); border-radius: var(--corner-pill); cursor: pointer;
        font-weight: var(--weight-button)`,
      'panel .pointer': `padding: 14px 0; border-bottom: 1px solid var(--line); font-size: var(--type-name);
        font-weight: var(--weight-button)`,
    }),
  },
  elementArguments: {
    'to-list': { click: plays(704) },
    'to-help': { click: plays(705) },
    'to-tools': { click: plays(707), normal_condition: FOR_STAFF },
    'to-table': { click: plays(706), normal_condition: FOR_STAFF },
  },
};

const heading = (said: string): string => `<span role="heading" aria-level="2">${said}</span>`;

const framed = ([en, de, fr]: [string, string, string], content: string[]) => ({
  1024:
    element('head', '', text('lead', words(heading(en), heading(de), heading(fr)), 'text', OF_TEMPLATE), OF_TEMPLATE) +
    element('content', '', content, OF_TEMPLATE),
});

const list = {
  view_type: 'custom',
  view_name: words('Lost property', 'Fundbüro', 'Objets trouvés'),
  template: '70',
  realtime: 1,
  html: framed(
    ['Lost property', 'Fundbüro', 'Objets trouvés'],
    [
      element('found', 'dataSources', [
        element('search', 'datasource_search', '<input readonly>'),
        button('report', words('Report a find', 'Fund melden', 'Signaler un objet')),
        element(
          `dataSource-block-${MODULE}`,
          '',
          [
            value(PHOTO, 'photo'),
            element('about', '', [value(NAME, 'name'), value(PLACE, 'place')]),
            button('mine', words('That’s mine', 'Gehört mir', 'C’est à moi')),
            text('gone', words('Back home', 'Wieder daheim', 'Rendu')),
            text(
              `dataSource-no-results-container-${MODULE}`,
              words('Nothing was found.', 'Nichts gefunden.', 'Rien trouvé.'),
              'text',
              {
                designer: 'none',
              },
            ),
          ],
          { 'event-enabled-swipeleft': 1 },
        ),
      ]),
    ],
  ),
  styles: {
    1024: sheet({
      found: 'display: flex; flex-wrap: wrap; column-gap: 12px',
      'found > *': 'flex: 1 1 100%; min-width: 0',
      'found > [data-id=search]': 'flex: 99 1 14em',
      'found > [data-id=report]': 'flex: 1 1 auto; margin: 12px 0 4px',
      'found > [data-datasource-row]': `display: flex; flex-wrap: wrap; align-items: center; gap: 4px 12px; padding: 12px 0;
        border-bottom: 1px solid var(--line)`,
      photo: `width: 56px; height: 56px; overflow: hidden; border-radius: var(--corner);
        box-shadow: inset 0 0 0 1px var(--line); background: var(--tint) url(/media/demo/tag.svg) center / 28px no-repeat`,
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
    search: { placeholder: words('What have you lost?', 'Was vermisst du?', 'Qu’avez-vous perdu ?') },
    report: { click: plays(701) },
    [`dataSource-block-${MODULE}`]: { click: plays(702), swipeLeft: plays(703) },
    [`${PHOTO}-val`]: { dataType: 'image' },
    mine: { click: plays(703), button_condition: IS_WAITING },
    gone: { button_condition: when(STATUS, 'is_not', 'waiting') },
  },
};

const hours = {
  view_type: 'custom',
  view_name: words('Opening hours', 'Öffnungszeiten', 'Heures d’ouverture'),
  html: {
    1024:
      text('hours-title', words('At the front desk', 'An der Rezeption', 'À la réception')) +
      text(
        'hours-text',
        words('Every day, {hours (LET:7:1::)}', 'Täglich, {hours (LET:7:1::)}', 'Tous les jours, {hours (LET:7:1::)}'),
      ),
  },
  styles: {
    1024: sheet({
      'kesto-htmlgen-container':
        'margin-top: 20px; padding: 16px; border-radius: var(--corner); background: var(--tint)',
      'hours-title': 'font-weight: var(--weight-title)',
    }),
  },
};

const KEPT_UNTIL = `<b></b><script>
  $('[data-id="until"] b').text(new Date(Date.now() + 90 * 864e5).toLocaleDateString(languages.activeLang, { dateStyle: 'long' }))
</script>`;

const help = {
  view_type: 'custom',
  view_name: words('How it works', 'So geht es', 'Comment ça marche'),
  template: '70',
  html: framed(
    ['How it works', 'So geht es', 'Comment ça marche'],
    [
      text(
        'for-guests',
        words(
          'Find your item in the list, press “That’s mine”, and collect it from us.',
          'Such dein Stück in der Liste, drück «Gehört mir» und hol es bei uns ab.',
          'Cherchez votre objet dans la liste, appuyez sur « C’est à moi » et venez le prendre chez nous.',
        ),
      ),
      text(
        'for-staff',
        words(
          'Tap an item to correct it. Swipe it to the left when its owner has collected it.',
          'Tipp auf einen Fund, um ihn zu ändern. Wisch ihn nach links, wenn er abgeholt wird.',
          'Touchez un objet pour le corriger. Glissez-le vers la gauche quand on vient le chercher.',
        ),
      ),
      text(
        'kept',
        words(
          'Anything found today is kept until',
          'Was heute gefunden wird, bleibt bei uns bis zum',
          'Ce qui est trouvé aujourd’hui reste chez nous jusqu’au',
        ),
      ),
      element('until', 'code'),
      element('hours', 'components', '', HOURS),
    ],
  ),
  styles: { 1024: sheet({ 'content > [data-id^=for-]': 'margin: 16px 0', until: 'font-size: var(--type-large)' }) },
  elementArguments: {
    'for-guests': { normal_condition: when('staff', 'is_not', '1') },
    'for-staff': { normal_condition: FOR_STAFF },
    until: { text: KEPT_UNTIL },
  },
};

const table = {
  view_type: 'table',
  view_name: words('Lost property', 'Fundbüro', 'Objets trouvés'),
  realtime: 1,
  search: 1,
  sortby: 1,
  shrink: 1,
  buttons_size: 3,
  top_buttons: [
    {
      id: 'report',
      title: words('Report a find', 'Fund melden', 'Signaler un objet'),
      icon: 'ion-plus',
      workflow: plays(701),
    },
    { id: 'list', title: words('As a list', 'Als Liste', 'En liste'), workflow: plays(704) },
  ],
  row_buttons: [
    { id: 'edit', title: words('Edit', 'Ändern', 'Modifier'), workflow: plays(702) },
    {
      id: 'return',
      title: words('Hand over', 'Aushändigen', 'Remettre'),
      button_condition: IS_WAITING,
      workflow: plays(703),
    },
  ],
};

const PLACES = {
  terrace: words('Terrace', 'Terrasse', 'Terrasse'),
  restaurant: words('Restaurant', 'Restaurant', 'Restaurant'),
  spa: words('Spa', 'Spa'),
  boat: words('On a boat', 'Auf einem Boot', 'Sur un bateau'),
};
const STATUSES = {
  waiting: words('Waiting', 'Wartet', 'En attente'),
  returned: words('Back home', 'Wieder daheim', 'Rendu'),
};

const column = (name: string, type: string, label: string, more = {}) => ({
  [name]: { name, target: name, type, label, new: 1, edit: 1, ...more },
});

const cols = {
  ...column(NAME, 'text', words('Thing', 'Gegenstand', 'Objet'), { required: 1, qable_size: 3 }),
  ...column(PLACE, 'select', words('Found at', 'Fundort', 'Trouvé à'), { values: PLACES }),
  ...column(STATUS, 'select', words('Status', 'Status', 'Statut'), { values: STATUSES, new: 0 }),
  ...column(PHOTO, 'photo_upload', words('Photo', 'Foto', 'Photo'), {
    file_accept: 'image/png;image/jpeg',
    qable_size: 2,
  }),
};

const form = { moduleId: MODULE, form: '1', update_datasource: 1 };
const opens = (viewId: string, moduleId = MODULE) => [{ flow_type: 'loadView', moduleId, viewId }];

/** Also sent for the clicked row: that is how it follows a step that has waited without a line. */
const RETURNED = { [STATUS]: 'returned' };

const REPORTED = `{thing (W::701:7011:${NAME})}`;
const thanks = {
  flow_type: 'popup',
  mobile_prefer_alert: 1,
  modal_title: words('Thank you!', 'Danke!', 'Merci !'),
  modal_text: words(
    `“${REPORTED}” is now at the end of the list.`,
    `«${REPORTED}» steht jetzt am Ende der Liste.`,
    `« ${REPORTED} » est maintenant à la fin de la liste.`,
  ),
  footer_buttons: [{ id: 'ok', btn_title: words('OK'), btn_class: 'button-new-blue' }],
};

const flows = {
  701: [{ flow_type: 'form', ...form }, thanks],
  702: [{ flow_type: 'editForm', ...form }],
  703: [
    {
      flow_type: 'are_you_sure',
      customText: words('It will leave our shelf.', 'Das Stück verlässt unser Regal.', 'L’objet quitte notre étagère.'),
    },
    { flow_type: 'edit', moduleId: MODULE, noLoader: 1, standIn: { set: RETURNED, alsoSet: RETURNED } },
  ],
  704: opens('71'),
  705: opens('73'),
  706: opens('74'),
  707: opens('400', '4'),
};

const THINGS = ['umbrella', 'scarf', 'sunglasses', 'backpack', 'cap', 'notebook', 'gloves', 'water bottle', 'jacket'];
const COLOURS = ['Blue', 'Red', 'Black', 'Green', 'Yellow', 'Grey', 'White'];

const rows = Array.from({ length: 45 }, (_row, index) => ({
  id: String(index + 1),
  [NAME]: `${COLOURS[index % COLOURS.length]} ${THINGS[index % THINGS.length]}`,
  [PLACE]: Object.keys(PLACES)[index % 4],
  [STATUS]: index % 6 === 4 ? 'returned' : 'waiting',
  [PHOTO]: '',
  created_date: String(1768400000 - index * 4000),
}));

export const lostProperty: Tool = {
  id: MODULE,
  viewId: '71',
  about: words(
    'Look for something you have lost, or report something you have found.',
    'Vermisstes suchen oder einen Fund melden.',
    'Chercher un objet perdu, ou en signaler un.',
  ),
  record: {
    cols,
    variables: { 1: { variable_value: '7:00–22:00' } },
    views: { 70: frame, 71: list, 72: hours, 73: help, 74: table },
    workflows: Object.fromEntries(Object.entries(flows).map(([id, steps]) => [id, workflow(id, steps)])),
  },
  rows: Object.fromEntries(rows.map((row) => [row.id, row])),
  newRow: { [STATUS]: 'waiting' },
  forms: { [`GC-M${MODULE}F1`]: { struct: cols, opts: { title: words('Find', 'Fund', 'Objet trouvé') } } },
};
