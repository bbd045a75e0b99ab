import type { ShowOptions, ViewData } from '../shown-view/apply';

/** Draws a view. What is stored of it must stay as it came, so the page gets a copy. */
export function drawView(data: ViewData, options?: ShowOptions): void {
  vrel.public.show(copy(data), false, '', options);
}

/** Brings the open pages in line with a view that has changed. */
export function updateView(data: ViewData): void {
  vrel.public.show(copy(data), true, 'define_variables', { keepActive: true });
  vrel.platforms.mobile.helpers.refresh();
}

const copy = (data: ViewData): ViewData => JSON.parse(JSON.stringify(data));
