import { downloadTaps } from '../../../library/content/articles/download';
import { filetransfer } from '../../../library/device/filetransfer';
import { fileNames } from '../../../library/identity/file-names';
import { btn } from '../../../library/ui/elements/button';
import { progressMarkup } from '../../../library/ui/elements/display/progress';
import { div } from '../../../library/ui/elements/element';
import { popup } from '../../../library/ui/popup';
import { HOSTS } from '../../../pure/deployment';
import type { Unset } from '../../../pure/nothing';
import type { DeviceFile } from '../../../types/shell';

/** In the installed app: downloads a document, and lets people choose the app that opens it. */
export function fileOpener2(title: string | Unset, link: string): void {
  let isCancelled = false;
  const block = div('kesto-block');
  const box = popup.classic(label('downloading'), block, true, [], '', '', () => {
    isCancelled = true;
  });

  // A server needn't tell the size, and then there is no share.
  const showProgress = (percent: number): void => {
    if (Number.isFinite(percent)) block.html(progressMarkup({ percent, centred: true, thin: true, coloured: true }));
  };

  const fail = (step: string, file: string, message: unknown): void => {
    vrel.errorHandler.log(`fileOpener2: ${step} Error | ${platform}`, file, '', message);
    const anyway = btn('info', label('download_open_anyway'), () => {
      popup.close(box);
      if (platform === 'IOS') external(link);
      else downloadTaps.androidOpenFile(link);
    });
    box?.children('.title').html(label('unknown_error'));
    block.html(label('download_error_text'));
    box?.children('.btns').append(anyway);
  };

  const downloaded = (url: string, originalUrl: string, entry: DeviceFile): void => {
    const open = (mimeType: string): void => {
      if (isCancelled) return;
      const success = (): void => {
        popup.close(box);
        console.log('file opened successfully');
      };
      const refused = (error: any): void => {
        console.log(`Error status: ${error?.status} - Error message: ${error?.message}`);
        fail('showOpenWithdialog', `download | ${mimeType}`, { url, originalUrl, error });
      };
      const opener = globalThis.cordova?.plugins?.fileOpener2;
      if (opener) opener.showOpenWithDialog(originalUrl, mimeType, { success, error: refused });
      else refused(undefined);
    };
    entry.file(
      ({ type }) => open(type || ANY_TYPE),
      () => open(ANY_TYPE),
    );
  };

  showProgress(0);
  const lost = (error: unknown): void => fail('vrel.filetransfer.actions.download', 'download', error);
  filetransfer.actions.download(link, nameOf(title, link), 'persistent', downloaded, lost, showProgress, true);
}

/** Where the device doesn't know the kind of a file, it offers all its apps. */
const ANY_TYPE = '*/*';

/** What the file is called on the device, and so in the app that opens it. */
function nameOf(title: string | Unset, link: string): string {
  const plain = String(title || '')
    .replace(/[^\w -]/g, '')
    .trim(); // of a title in Greek nothing is left
  const storedName = fileNames.getFileName(link);
  if (link.includes(HOSTS.storedFiles) && storedName !== link) return `${storedName}.${fileNames.getFileEnding(link)}`;
  return picture
    .getDocFileName(plain, link)
    .replace(/[^\w .-]|\.(?=.*\.)/g, '')
    .replace(/[ -]/g, '_')
    .toLowerCase();
}
