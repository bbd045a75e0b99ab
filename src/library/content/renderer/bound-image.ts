import { newElement } from '../../ui/elements/element';

/** A picture whose address is bound. One that doesn't load leaves its place empty: no broken sign ever shows. */
export function boundImage(address: string): JQuery {
  const image = newElement('img').attr({ alt: '', 'v-bind:src': address });
  return image.on('error load', ({ type }) => image.css('visibility', type === 'error' ? 'hidden' : ''));
}
