/** Owners write for wide screens. On a phone their pictures shrink, and each wide table scrolls by itself. */
export function fitOwnersMarkup(written: JQuery): JQuery {
  const tables = written.find('table').not('table table').wrap('<div class="owners-table swiper-no-swiping">');
  if (tables.length) markRoom(written.add(tables.parent()));
  written[0].addEventListener('load', completeSize, true); // of whatever is in it
  return written.addClass('owners-markup');
}

/** Only what is too wide for its place has to scroll. */
function markRoom(boxes: JQuery): void {
  if (typeof ResizeObserver === 'undefined') return;
  const observer = new ResizeObserver((entries) => {
    for (const { target } of entries) target.classList.toggle('has-room', target.scrollWidth <= target.clientWidth);
  });
  for (const box of boxes.get()) observer.observe(box);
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
  if (objectFit !== 'contain') return; // it is meant to be cropped
  picture.height = Number.parseFloat(height);
  picture.width = (picture.height * naturalWidth) / naturalHeight;
  style.height = '';
  added.set(picture, picture.getAttribute('width'));
}
