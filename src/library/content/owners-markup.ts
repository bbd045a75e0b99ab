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

/** A picture that has only a height would keep it where the page is too narrow for the width that belongs to it. */
function completeSize({ target: picture }: Event): void {
  if (!(picture instanceof HTMLImageElement) || picture.style.width || picture.hasAttribute('width')) return;
  const { style, naturalWidth, naturalHeight } = picture;
  if (!/^\d+(px)?$/.test(style.height || `${picture.getAttribute('height')}`) || !naturalWidth) return;
  const { height, objectFit } = getComputedStyle(picture);
  if (objectFit !== 'contain') return; // it is meant to be cropped
  picture.width = (Number.parseFloat(height) * naturalWidth) / naturalHeight;
  style.height = '';
}
