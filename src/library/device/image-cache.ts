import { parseJson } from '../../pure/json';
import type { Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import { storage } from '../core/storage';
import { filetransfer } from './filetransfer';

type Found = ((address: string) => void) | Unset;

/** The addresses of the copies on the device, by those of their pictures. */
const REGISTRY = 'localUser.imgCache';

/** Makes the page's `ImgCache` ready, once, and goes on. A browser keeps pictures by itself. */
export function imgCache(callback?: (() => void) | Unset): void {
  if (ImgCache.ready !== true && isDeviceApp) Object.assign(ImgCache, { getCachedFileURL, cacheFile, clearCache });
  ImgCache.ready = true;
  if (callback) callback();
}

const copies = (): Record<string, string> => parseJson(storage.get(REGISTRY));

/** Without a copy, the picture leaves the registry. */
function record(source: string, copy?: string): void {
  storage.set(REGISTRY, JSON.stringify({ ...copies(), [source]: copy }));
}

/** A recorded copy is named at once, since its picture is being drawn. Whether it still loads is found out afterwards. */
function getCachedFileURL(source: string, found?: Found, missing?: Found): void {
  const copy = own(copies(), source);
  if (copy) {
    const probe = new Image();
    probe.onerror = () => filetransfer.actions.remove(source, 'persistent', () => fallBack(source, copy));
    probe.src = copy;
    vrel.log(`ImgCache.getCachedFileURL found: ${source.split('?')[0]}`);
    if (found) found(copy);
    return;
  }
  filetransfer.actions.fileExists(
    source,
    'persistent',
    (address) => found && found(address),
    () => missing && missing(source),
  );
}

function fallBack(source: string, copy: string): void {
  record(source);
  for (const picture of document.querySelectorAll('img'))
    if (picture.getAttribute('src') === copy) picture.src = source;
  for (const { style } of document.querySelectorAll<HTMLElement>('[style]'))
    if (style.backgroundImage.includes(copy)) style.backgroundImage = `url(${JSON.stringify(source)})`;
}

function cacheFile(source: string, callback?: Found): void {
  filetransfer.actions.download(source, source, 'persistent', (copy) => {
    if (callback) callback(copy);
    record(source, copy);
  });
}

/** Calls back when all copies are gone, and after six seconds in any case: a logout must not hang on a file. */
function clearCache(callback?: (() => void) | Unset): void {
  const done = callback || (() => {});
  for (const source of Object.keys(copies())) filetransfer.actions.remove(source, 'persistent', () => record(source));
  const watch = setInterval(() => {
    if (Object.keys(copies()).length) return;
    clearInterval(watch);
    done();
  }, 1000);
  setTimeout(done, 6000);
}
