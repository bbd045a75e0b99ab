import { getText } from '../../../../library/core/get-text';
import { ask } from '../../../../library/server/ask';
import { btn } from '../../../../library/ui/elements/button';
import { div, newElement } from '../../../../library/ui/elements/element';
import { guardPresses } from '../../../../library/ui/guard-presses';
import { modal } from '../../../../library/ui/modal';
import { placeholder } from '../../../../library/ui/placeholder/index';
import { sayHits } from '../../../../library/ui/say';
import { reasonOf } from '../../../../pure/failed-request';
import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { own } from '../../../../pure/own';
import type { FailedRequest } from '../../../../types/request';
import { context } from '../../../expressions/context';
import type { Column } from '../../../forms/definition';
import { withInner } from '../../../forms/inner-columns';
import { storeTable } from '../../../rows/cached-rows';
import { fetchReferences, missingReferences } from '../../../rows/request';
import type { Id } from '../../definition';
import { noteList } from '../all-rows';
import { type Drawing, onLoaded } from './drawing';
import { SourceRows } from './source-rows';

const BLOCK = 'dataSource-block-';
const SEARCH_PAUSE = 800;

/** An element that shows the rows of a module, page by page. */
export function dataSource(element: HTMLElement, drawing: Drawing): void {
  prepare(element, drawing)?.load();
}

/** The same for a query, which may read what other elements are still fetching. */
export function querySource(element: HTMLElement, drawing: Drawing): void {
  const source = prepare(element, drawing);
  element.classList.add('vHidden');
  onLoaded(drawing, () => {
    element.classList.remove('vHidden');
    source?.load();
  });
}

function prepare(element: HTMLElement, drawing: Drawing): Source | undefined {
  if (drawing.isPreview) {
    for (const value of element.querySelectorAll('[data-id*="-val"]'))
      if (value.textContent?.includes('%')) value.textContent = value.textContent.replace(/%/g, '');
    return undefined;
  }
  const args = own(drawing.elementArguments, element.dataset.id ?? '');
  const isOff = !args || isOn(args.disabled);
  $(element).addClass('on-refresh-enabled').attr('data-apply-view-filters', 1).toggleClass('displayNone', isOff);
  if (isOff) return undefined;

  const first = $(element).children(`[data-id*="${BLOCK}"]`).attr('data-id');
  args.moduleId ||= first?.split(BLOCK)[1];
  return new Source(element, drawing, args);
}

class Source {
  #element: JQuery;
  #drawing: Drawing;
  #args: { moduleId?: Id; search_only?: unknown; no_loader?: unknown };
  #rows: SourceRows;
  /** Counted, so that the pages of an older search are dropped. */
  #loads = 0;
  #isReload = false;
  /** The last one that has come. */
  #page = 0;
  #state: 'idle' | 'loading' | 'exhausted' = 'exhausted';
  /** The search whose hits were told. */
  #told = '';
  /** For whoever needs all rows at once. */
  #whenComplete?: () => void;

  constructor(element: HTMLElement, drawing: Drawing, args: object) {
    this.#element = $(element);
    this.#drawing = drawing;
    this.#args = args;
    const blocks = this.#element.children(`[data-id*="${BLOCK}${$.escapeSelector(String(this.#args.moduleId))}"]`);
    this.#rows = new SourceRows(element, blocks.get(), drawing);

    this.#element.on('onrefresh', ({ target }) => target === element && this.load(true));
    // Whichever element around it scrolls: that depends on the window, and on the rows that are there.
    const scrolled = ({ target }: Event): void => {
      if ((target as Node).contains(element)) this.#loadIfEndIsWithin(2);
    };
    document.addEventListener('scroll', scrolled, { capture: true, passive: true });
    noteList(element, (done) => this.#complete(done));
    drawing.ends.push(() => {
      document.removeEventListener('scroll', scrolled, true);
      this.#loads += 1;
      const whenComplete = this.#whenComplete;
      this.#waitFor();
      if (whenComplete) setTimeout(whenComplete); // by then the view may have been drawn anew
      this.#rows.stopFollowing();
    });
  }

  load(isReload = false): void {
    const waitsForSearch = isOn(this.#args.search_only) && !this.#filters('data-filters').search;
    this.#loads += 1;
    this.#isReload = isReload;
    this.#page = 0;
    this.#state = 'exhausted';
    guardPresses(this.#element[0]);
    this.#rows.clear();
    this.#removeNotes();
    if (waitsForSearch) {
      this.#goOn(0);
      return;
    }
    if (!isOn(this.#args.no_loader)) this.#element.append(placeholder());
    context.SetGCData();
    this.#askForPage();
  }

  #askForPage(): void {
    const { moduleId, viewId } = this.#drawing;
    const viewModule = this.#args.moduleId || moduleId;
    const load = this.#loads;
    const method = kesto_get_offline_capability('cache');
    const failed = (failure?: FailedRequest): void => void (load === this.#loads && this.#showFailure(failure));
    this.#state = 'loading';
    this.#element.attr('aria-busy', 'true').children('.datasource-failed').remove();
    ask({
      to: 'main',
      target: 'custom_modules/Views/DataSources/Get',
      fields: {
        module: moduleId,
        viewModule,
        view: viewId,
        dataSource: this.#element.attr('data-id'),
        filters: this.#filters('data-filters'),
        viewFilters: this.#filters('data-view-filters'),
        page: this.#page + 1,
      },
      retries: 3,
      offline: { method, group: viewModule },
      failed,
      answered: (reply) => {
        const show = (): void => void (load === this.#loads && this.#showPage(reply));
        if (reply?.pdo_error) failed();
        else if (load === this.#loads) {
          const columns = Object.values<Column>(reply?.result?.[1] ?? {}).flatMap(withInner);
          fetchReferences(missingReferences(columns), show, { offline: { method } });
        }
      },
    });
  }

  #showPage(reply?: { id: string; result?: any }): void {
    const [given, structure] = reply?.result || [];
    const ids = Object.keys(given || {});
    this.#page += 1;
    this.#removeNotes();
    if (reply && ids.length) storeTable(reply.id, reply.result);
    const added = reply && ids.length ? this.#rows.add(reply.id, ids, structure || {}) : 0;
    this.#state = ids.length ? 'idle' : 'exhausted';

    const isExplained = !this.#isReload && this.#rows.explainEmptyBlocks();
    if (ids.length) this.#element.removeClass('datasource-hide');
    else if (this.#page === 1 && !this.#isReload && !isExplained) this.#element.addClass('datasource-hide');
    // What the designer lets an empty list say would be wrong of a search.
    else if (this.#page === 1 && this.#filters('data-filters').search)
      this.#element.append(div('datasource-no-hits', label('no_results')));
    if (this.#page === 1) this.#tellHits(ids.length);
    this.#goOn(added);
  }

  /** Not each time that the same rows come again. */
  #tellHits(hits: number): void {
    const search = String(this.#filters('data-filters').search || '');
    if (search !== this.#told) sayHits(hits);
    this.#told = search;
  }

  #goOn(added: number): void {
    const whenComplete = this.#whenComplete;
    // While the last row is in view, nobody can scroll to ask for more.
    if (added && !whenComplete) requestAnimationFrame(() => this.#loadIfEndIsWithin(1));
    else if (added) this.#askForPage();
    else if (whenComplete) {
      this.#waitFor();
      whenComplete();
    }
  }

  #complete(done: () => void): void {
    if (this.#state === 'exhausted') {
      done();
      return;
    }
    const earlier = this.#whenComplete;
    this.#waitFor(() => {
      earlier?.();
      done();
    });
    if (this.#state === 'idle') this.#askForPage();
  }

  /** Without a function nobody waits any more. */
  #waitFor(whenComplete?: () => void): void {
    if (whenComplete) loader.start();
    else if (this.#whenComplete) loader.stop();
    this.#whenComplete = whenComplete;
  }

  #showFailure(failure?: FailedRequest): void {
    const retry = btn('button-grey', label('retry'), () =>
      this.#page ? this.#askForPage() : this.load(this.#isReload),
    );
    this.#state = 'idle';
    if (this.#whenComplete) modal.templates.lost_connection();
    this.#waitFor();
    this.#removeNotes();
    this.#element.append(div('datasource-failed', [newElement('p', reasonOf(failure)), retry], { role: 'alert' }));
  }

  #loadIfEndIsWithin(windows: number): void {
    if (this.#state !== 'idle') return;
    const last = this.#element.children('[data-datasource-row]').get(-1) ?? this.#element[0];
    if (last.getClientRects().length && last.getBoundingClientRect().top < windows * window.innerHeight)
      this.#askForPage();
  }

  #removeNotes(): void {
    this.#element
      .removeAttr('aria-busy')
      .children('.datasource-failed, .datasource-no-hits, .kesto-contentLoader-wrapper')
      .remove();
  }

  #filters(attribute: string): Record<string, unknown> {
    return parseJson(this.#element.attr(attribute));
  }
}

/** Searches the data source that it stands in, a moment after the last key. */
export function searchField(element: HTMLElement, drawing: Drawing, id: string): void {
  const input = $(element).find('input').removeAttr('readonly');
  const source = $(element).parent();
  const args = own(drawing.elementArguments, id);
  if (args) input.attr('placeholder', getText(args.placeholder) || `${kesto_get_custom_text('search')}...`);
  input.attr('aria-label', input.attr('placeholder') || label('search'));

  let searched = '';
  let timer: ReturnType<typeof setTimeout> | undefined;
  const search = (): void => {
    const text = String(input.val() ?? '');
    if (text === searched) return;
    searched = text;
    const filters = { ...parseJson(source.attr('data-filters')), search: text || undefined };
    source.attr('data-filters', JSON.stringify(filters)).trigger('onrefresh');
  };
  input.on('input keyup change', () => {
    clearTimeout(timer);
    timer = setTimeout(search, SEARCH_PAUSE);
  });
  drawing.ends.push(() => clearTimeout(timer));
}
