import { expect, test, vi } from 'vitest';

test('a static table ticks its rows, and hands its cells to the sheet writer', () => {
  const onCheck = vi.fn();
  const header = [{ label: { en: 'Dish' }, size: 6 }];
  const made = new vrel.qable.custom(
    header,
    [
      [7, 'Soup', '8.50'],
      [9, '<b>Cod</b>', '24'],
    ],
    true,
    true,
    onCheck,
    { excel: true },
  );
  const press = (selector: string) => made.table.find(selector).trigger('click');
  for (const selector of ['[data-id="9"] i', '.checkAll', '.checkAll']) press(selector);
  expect(onCheck.mock.calls).toEqual([[['9']], [['7', '9']], [[]]]);
  expect(
    made.table
      .find('[data-id="7"] > *')
      .get()
      .map((cell) => /col-md-\d+/.exec(cell.className)?.[0]),
  ).toEqual(['col-md-1', 'col-md-6', 'col-md-2']);

  const write = vi.spyOn(vrel.plugins.xlsx, 'tableToExcel').mockReturnValue();
  press('.btns a');
  const [[table, name, done]] = write.mock.calls;
  const texts = Array.from($(table as JQuery).find('tr'), (row) =>
    Array.from(row.children, (cell) => cell.textContent),
  );
  expect([texts, /^\d+\.xlsx$/.test(name)]).toEqual([
    [
      ['', 'Dish', ''],
      ['', 'Soup', '8.50'],
      ['', 'Cod', '24'],
    ],
    true,
  ]);
  if (done) done();
  expect($('table')).toHaveLength(0);
});

test('stored rows and pictures fill the templates of plug-ins', () => {
  const { rows, photo_upload } = vrel.qable.helpers.outputModifications;
  const column = { values: { rows: { data: { dish: { type: 'text' }, n: { type: 'own' } } } } } as any;
  const filled = (value: string) => {
    const element = $(
      '<div><p class="rows-row"><i data-key="dish"></i><i data-key="n"></i><i data-key="no">?</i></p></div>',
    );
    rows(element, value, column);
    return Array.from(element.children(), (row) => `${row.className}: ${row.textContent}`);
  };
  window.KestovaEngineFormTypeModifications = { own: { get: (cell, value) => cell.text(` x${value}`) } };
  expect(filled('[{"dish":"<b>Soup","n":2},{"dish":"Cod","n":1}]')).toEqual([
    'rows-row: <b>Soup x2',
    'rows-row: Cod x1',
  ]);
  expect(filled('')).toEqual(['rows-row first displayNone: ?']);
  expect(['["/a.png","/b.png"]', '/a.png', ''].map((value) => photo_upload(value)?.find('img').length)).toEqual([
    2,
    1,
    undefined,
  ]);
});
