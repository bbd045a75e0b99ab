import { hashCode } from './hash-code';

/** Asks the main servers for the declaration of a font, once, however many styles name it. */
export function addFontSheet(servers: string, family: string, id = family): void {
  const name = encodeURIComponent(family);
  const hash = hashCode(name);
  if (document.querySelector(`link[data-font-hash="${hash}"]`)) return;
  const link = document.createElement('link');
  link.rel = 'stylesheet';
  link.media = 'all';
  link.id = `user-font-${id.replace(/ /g, '-')}`;
  link.dataset.fontHash = hash;
  link.href = `${servers}kesto-font-server?font=${name}`;
  document.head.append(link);
}
