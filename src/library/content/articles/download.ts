import { own } from '../../../pure/own';
import { safeUrl } from '../../../pure/safe-url';
import type { Id } from '../../../types/content';
import { btn, link } from '../../ui/elements/button';
import { attr } from '../../ui/elements/element';
import { icon } from '../../ui/elements/icon';
import { popup } from '../../ui/popup';
import type { Drawing } from '../renderer/drawing';
import { onTap } from '../renderer/on-tap';
import { picturePart } from '../renderer/picture-part';
import { addBlock } from '../renderer/template';
import { addButton } from './blocks';

/** A document to look at or to keep. */
export function download(article: JQuery, drawing: Drawing): JQuery {
  const { args, row } = drawing;
  article.append(picturePart(drawing, 'article_download', { tap: 'button_open' }));
  addBlock('articles', 'getTextContainer', article, drawing, 'article_download');
  addBlock('articles', 'getButtonContainer', article, drawing, true);
  const open = btn('button-no-bg open', words('ion-ios-search', 'open'));
  addButton(article, attr(open, { designer: 'button_open', ...named('open'), ...onTap(args, 'button_open') }));

  // A browser saves the file by itself, unless there is none: then the tap says so.
  const isLink = !isDeviceApp && picture.getDoc(row?.article_download);
  const save = (isLink ? link : btn)('button-no-bg download', words('ion-ios-arrow-thin-down', 'download'));
  const file = 'article_download';
  const asLink = {
    'v-bind:href': `getDocument(${file})`,
    'v-bind:download': `getFileName(${file})`,
    target: '_blank',
    rel: 'noopener',
  };
  return addButton(
    article,
    attr(save, {
      designer: 'button_download',
      ...named('download'),
      ...(isLink ? asLink : onTap(args, 'button_download')),
    }),
  );
}

const named = (key: string): Record<string, string> => ({ 'v-bind:aria-label': `withName(label('${key}'))` });

const words = (classes: string, key: string): string =>
  `${icon(classes, { 'data-designer': `button_${key}_icon` })} ${label(key, null, true)}`;

export const downloadMethods = {
  /** A document's picture has the document's id, and most have none: the app's default would stand in row after row. */
  hasPicture(this: { pics: typeof pics }, id: Id): boolean {
    return !!own(this.pics, id);
  },
  getDocument: (id: unknown): string => safeUrl(picture.getDoc(id)),
  getFileName: (id: unknown): string =>
    picture.getDocFileName(picture.getDocValue(id, 'title'), String(picture.getDoc(id))),
};

type Article = { article_download: unknown };

export const downloadTaps = {
  /** Android's web view shows no PDF by itself. */
  androidOpenFile(address: string): void {
    external(`${options.uri.wp}kesto-pdf-viewer?file=${encodeURIComponent(address)}`, false, false, true);
  },

  button_open(this: Article): void {
    const address = picture.getDoc(this.article_download);
    if (!address) tellMissing();
    else if (isDeviceApp && platform !== 'IOS') downloadTaps.androidOpenFile(address);
    else external(address);
  },

  button_download(this: Article): void {
    const address = picture.getDoc(this.article_download);
    if (!address) tellMissing();
    else if (isDeviceApp && globalThis.cordova?.plugins?.fileOpener2)
      vrel.plugins.fileOpener2(picture.getDocValue(this.article_download, 'title'), address);
    else external(address);
  },
};

const tellMissing = (): void => popup.unknown_error('sorry_download_unav');
