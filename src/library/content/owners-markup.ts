/** Owners write for wide screens. On a phone their pictures shrink, and each wide table scrolls by itself. */
export function fitOwnersMarkup(written: JQuery): JQuery {
  const tables = written.find('table').not('table table').wrap('<div class="owners-table swiper-no-swiping">');
  if (tables.length) markRoom(written.add(tables.parent()), tables);
  written[0].addEventListener('load', completeSize, true); // of whatever is in it
  return written.addClass('owners-markup');
}

/** Only what is too wide for its place has to scroll. A table may grow, with its pictures or fonts, where its box doesn't. */
function markRoom(boxes: JQuery, tables: JQuery): void {
  if (typeof ResizeObserver === 'undefined') return;
  const observer = new ResizeObserver(() => {
    for (const box of boxes.get()) box.classList.toggle('has-room', box.scrollWidth <= box.clientWidth);
  });
  for (const element of boxes.add(tables).get()) observer.observe(element);
}

/** The widths that were added to pictures. */
const added = new WeakMap<HTMLImageElement, string | null>();

/** A picture that has only a height would keep it where the page is too narrow for the width that belongs to it. */
function completeSize({ target: picture }: Event): void {
  if (!(picture instanceof HTMLImageElement)) return;
  // The owner's code may have put another picture in the place of the first.
  if (added.get(picture) === picture.getAttribute('width')) picture.removeAttribute('width');
  if (picture.style.width || picture.hasAttribute('width')) return;
  const { style, naturalWidth, naturalHeight } = picture;
  if (!/^\d+(px)?$/.test(style.height || `${picture.getAttribute('height')}`) || !naturalWidth) return;
  const { height, objectFit } = getComputedStyle(picture);
  if (objectFit !== 'contain' || height === 'auto') return; // it is meant to be cropped, or a style sheet sees to it
  const width = widthInSheets(picture);
  const whole = (Number.parseFloat(height) * naturalWidth) / naturalHeight;
  // A style sheet gives it other room, which it would fill without an end.
  if (width.includes('%') || Number.parseFloat(width) > whole + 1) style.maxHeight = height;
  picture.height = Number.parseFloat(height);
  picture.width = whole;
  style.height = '';
  added.set(picture, picture.getAttribute('width'));
}

/** "auto" where none says one. The measured width may be that of a column, but what is hidden has none. */
function widthInSheets(picture: HTMLImageElement): string {
  const { style } = picture;
  const { display } = style;
  style.display = 'none';
  const { width } = getComputedStyle(picture);
  style.display = display;
  return width;
}
