import { colourTokens } from '../../library/ui/tokens';
import type { Unset } from '../../pure/nothing';

const WAIT = 2000;
const FRAME = 'kesto-print-frame';
/** The app's own sheets and those of plug-ins. What came behind the first screen stands in the page itself. */
const SHEETS = 'link[rel="stylesheet"], #glyph-style, #deferred-style, #tools-style';

export interface PrintLook {
  /** Of the window, in px. */
  height?: number | string | null;
  width?: number | string | null;
  style?: string | Unset;
  noPadding?: boolean;
  noPageSize?: boolean;
  landscape?: boolean;
  /** Keeps the columns of a wider page. */
  narrowGrid?: boolean;
  fitToWidth?: boolean;
}

/** Prints with what stands in `vrel.print`: a plug-in may have put a printer of its own there. */
export function printMarkup(markup: string, look: PrintLook): void {
  const { height, width, noPadding, noPageSize, landscape, narrowGrid, fitToWidth, style } = look;
  const page = [noPadding, noPageSize, landscape, narrowGrid, fitToWidth] as const;
  vrel.print.container(height, width, markup, null, null, ...page, style);
}

/** Opens a window that prints the markup, in the app's style, after two seconds or at a click. */
export function openPrintWindow(markup: string, look: PrintLook): Window {
  const { height, width, style, noPageSize, landscape } = look;
  const size = `height=${height || 842},width=${width || 765}`;
  // Android's web view has no second window. It answers with the app's own page, which the sheet would replace.
  const opened =
    isDeviceApp && platform === 'ANDROID' ? null : window.open('', `Check-in sheet ${random.string(8)}`, size);
  const target = opened ?? hiddenFrame();
  const page = target.document;
  page.write('<!doctype html><html><head><title></title></head><body></body></html>');
  page.close();

  const addStyle = (textContent: string | null): void =>
    page.head.append(Object.assign(page.createElement('style'), { textContent }));
  for (const sheet of document.querySelectorAll(SHEETS)) {
    if (!(sheet instanceof HTMLLinkElement)) addStyle(sheet.textContent);
    else
      page.head.append(
        Object.assign(page.createElement('link'), { rel: 'stylesheet', media: 'all', href: sheet.href }),
      );
  }
  // A business with a dark app still prints on white paper.
  for (const [name, value] of Object.entries(colourTokens({ ...global_settings, background: '#fff' })))
    page.documentElement.style.setProperty(name, value);
  page.documentElement.style.setProperty('--font', document.documentElement.style.getPropertyValue('--font'));
  const rules = [RULES, noPageSize ? '' : PAGE_SIZE, style, landscape ? '@page { size: landscape }' : ''];
  for (const text of rules) if (text) addStyle(text);

  const main = $(Object.assign(page.createElement('div'), { id: 'print-main-container', innerHTML: markup }));
  // Nobody scrolls to the pictures of a page that is printed.
  main.find('img[loading]').removeAttr('loading');
  breakLongWords(main);
  if (look.narrowGrid) narrowColumns(main);
  if (look.fitToWidth) scaleToPage(main, target);
  $(page.body)
    .css({ background: '#fff', padding: look.noPadding ? 0 : 10 })
    .append(main);

  const timer = setTimeout(() => target.print(), WAIT);
  if (opened) {
    const link = $(page.createElement('a')).attr({ href: '#', class: 'print-now' }).text(label('click_to_print'));
    link.on('click', (event) => {
      event.preventDefault();
      clearTimeout(timer);
      target.print();
    });
    $(page.createElement('div')).addClass('plainmodal-overlay not-printable').append(link).appendTo(page.body);
  }
  target.focus();
  return target;
}

/** Handles and buttons are for the screen. Icons are painted as backgrounds, which browsers leave out on paper. */
const RULES = `
  .ui-resizable-se, #print-main-container a.kesto-btn, .no-print { display: none }
  .pointer { cursor: default }
  .long-word { overflow-wrap: anywhere }
  i { -webkit-print-color-adjust: exact; print-color-adjust: exact }
  .print-now { position: fixed; inset: 0; display: flex; align-items: center; justify-content: center; color: #fff; font-size: 28px; font-weight: 700 }
  @media print { .not-printable { display: none } }`;

const PAGE_SIZE = `
  @page { size: 300mm 427mm; margin: 14mm }
  .container { width: 1170px }`;

/** Browsers may refuse a window, above all when the data came some time after the click. */
function hiddenFrame(): Window {
  // Some browsers never say that they have printed. A slip that still waits for its turn must stay.
  const older = $(`#${FRAME}`).removeAttr('id');
  setTimeout(() => older.remove(), 2 * WAIT);
  const frame = document.createElement('iframe');
  Object.assign(frame, { id: FRAME, title: '' });
  frame.style.cssText = 'position: fixed; left: -9999px; width: 765px; height: 842px; border: 0';
  document.body.append(frame);
  const target = frame.contentWindow as Window;
  target.addEventListener('afterprint', () => frame.remove());
  return target;
}

/** A column is as wide as its longest word: one link would push the table over the paper's edge. */
function breakLongWords(main: JQuery): void {
  const texts = document.createTreeWalker(main[0], NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const text = texts.currentNode as Text;
    const [word] = (text.parentElement?.closest('td') && /\S{26,}/.exec(text.data)) || [];
    if (!word || text.parentElement?.className === 'long-word') continue;
    const start = text.splitText(text.data.indexOf(word));
    start.splitText(word.length);
    $(start).wrap('<span class="long-word">');
  }
}

/** Lets the narrow page keep the columns of a wider one. */
function narrowColumns(main: JQuery): void {
  for (const element of main.find('[class*="col-md-"]')) {
    const columns = /col-md-(\d+)/.exec(element.className)?.[1];
    if (!columns) continue;
    element.className = `${element.className.replace(/\s*\bcol-xs-\d+\b/g, '')} col-xs-${columns}`;
  }
}

/** Scales the content to the page, once its styles are there. */
function scaleToPage(main: JQuery, target: Window): void {
  main.find('.o-scroll, .scrollbar, .o-scroll-x').removeClass('o-scroll scrollbar o-scroll-x');
  main.css({ display: 'block', float: 'left', transformOrigin: 'top left' });
  setTimeout(() => {
    const factor = (target.document.body.clientWidth - 200) / (main.outerWidth() ?? 1);
    main.css('transform', `scale(${factor})`);
  }, WAIT / 2);
}
