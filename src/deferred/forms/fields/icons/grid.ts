import { ask } from '../../../../library/server/ask';
import { asButton } from '../../../../library/ui/elements/as-button';
import { searchIn } from '../../../../library/ui/elements/controls/search';
import { div, newElement } from '../../../../library/ui/elements/element';
import { contentLoader } from '../../../../library/ui/placeholder/index';
import { sayHits } from '../../../../library/ui/say';

const PAGE = 12;
/** So near to the end of the grid the next page comes, after a pause. */
const NEAR = 100;
const PAUSE = 200;

/** The search box and the icons of a group, a page at a time. */
export function iconGrid(group: string, choose: (classes: string) => void): JQuery[] {
  const grid = div('icons-group row d-flex');
  let all: string[] | undefined;
  let found: string[] = [];
  let wanted = '';
  let isPausing = false;

  function start(): void {
    if (!all) return;
    found = all.filter((classes) => classes.includes(wanted));
    grid.empty().scrollTop(0);
    grid.append(div('kesto-form-icons-total', `${found.length} ${label('icons_total')}`));
    addPage();
  }

  function addPage(): void {
    const offset = grid.children('.icon-div').length;
    for (const [index, classes] of found.slice(offset, offset + PAGE).entries())
      grid.append(cell(classes, offset + index).on('click', () => choose(classes)));
  }

  grid.on('scroll', () => {
    const { scrollHeight, scrollTop, clientHeight } = grid[0];
    if (isPausing || scrollHeight - scrollTop - clientHeight > NEAR) return;
    isPausing = true;
    setTimeout(() => {
      isPausing = false;
      addPage();
    }, PAUSE);
  });
  const customSearch = (text: string): void => {
    // The box also tells when it is left, and a grid that starts anew would take the icon from under the finger.
    if (text === wanted) return;
    wanted = text;
    start();
    sayHits(found.length);
  };
  const box = searchIn({ list: grid, customSearch });

  contentLoader(grid);
  readGroup(group, (list) => {
    all = list;
    start();
  });
  return [box, grid];
}

export const shortName = (classes: string): string => classes.replace(/^(.* )?(ion|fa|kesto-icon)-/, '');

/** Those of our own set are drawn in their background. */
export const iconOf = (classes: string): JQuery =>
  newElement('i', '', `${classes.includes('kesto-icon') ? 'button-dark' : 'button-f-dark'} ${classes} f-30`);

function cell(classes: string, index: number): JQuery {
  const name = shortName(classes);
  const marks = { title: name, 'data-tag': name, 'data-index': index, 'data-class-name': classes };
  const face = [iconOf(classes), div('icon-name').text(name)];
  return asButton(div('icon-div col-md-3 col-xs-4 text-center pointer onHover p-20', face, marks));
}

function readGroup(group: string, listed: (list: string[]) => void): void {
  const known = globalThis.$KestoFormIconsResults?.[group];
  if (known) {
    listed(known);
    return;
  }
  ask({
    target: 'Icons/Get',
    fields: { group },
    answered({ result }) {
      globalThis.$KestoFormIconsResults = { ...globalThis.$KestoFormIconsResults, [group]: result };
      listed(result ?? []);
    },
  });
}
