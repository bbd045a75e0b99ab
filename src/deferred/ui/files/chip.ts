import { fileNames } from '../../../library/identity/file-names';
import { asButton } from '../../../library/ui/elements/as-button';
import { btn } from '../../../library/ui/elements/button';
import { div, newElement } from '../../../library/ui/elements/element';
import { img } from '../../../library/ui/elements/img';
import { addTip } from '../../../library/ui/elements/tip';
import { dropSecondPress } from '../../../library/ui/second-tap';
import { escapeHtml } from '../../../pure/escape-html';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { openMenu } from '../context-menu';
import { kindOf, PICTURE } from './kinds';
import { canOpen, openFile } from './open';
import { isParked, readParked } from './parked';
import { files } from './store';

/**
 * The tile that stands for a stored file, or for one that will be uploaded with its form. Forms and tables read the
 * addresses back from these tiles. `plain` ones can't be opened; `preview` is the picture of a new file.
 */
export function getFileInformation(
  address?: string | Unset,
  removable?: unknown,
  isNew?: unknown,
  plain?: unknown,
  preview?: string,
): JQuery {
  const link = address || '';
  const [isFresh, isPlain] = [isOn(isNew), isOn(plain)];
  const chip = div(isFresh ? 'vrel-form-new-value' : 'vrel-form-existing-value', '', { 'data-link': link });
  if (isFresh) addTip(chip, 'bottom', label('file_uploads_on_save'));
  else chip.addClass(isPlain ? 'border' : 'j-shadow');
  if (isOn(removable)) chip.append(remover(chip));

  const name = shownName(link);
  const area = div('block w-100', [
    div('vrel-upload-icon', symbol(kindOf(link), isFresh ? preview : link)),
    div('vrel-upload-file-name').text(name),
    isFresh && newElement('span', label('new'), 'badge'),
  ]).appendTo(chip);
  if (isParked(link)) showParked(area, link);
  if (isPlain || !canOpen(link)) return chip;

  asButton(area.addClass('pointer')).on('click', (event) => open(area, name, link, event));
  if (isFresh) return chip;
  if (!isDeviceApp)
    addTip(area, 'bottom', `${label('file_click_to_open')}<p class="vrel-upload-tip">${escapeHtml(name)}</p>`);
  if (!isMobileSafari() && !isMobileAppIOS())
    chip.append(btn('button-download button-small', label('download'), () => download(link, name)));
  return chip;
}

function remover(chip: JQuery): JQuery {
  const mark = newElement('i', '', 'ion-close error-red closer', { 'aria-label': label('delete') });
  return asButton(mark).on('click', () => {
    chip.remove();
    dropSecondPress(); // the next file comes to stand there
  });
}

function symbol(kind: string, picture?: string): JQuery {
  if (kind === PICTURE && picture) return img(picture);
  return newElement('i', '', `kesto-icon ${kind === PICTURE ? 'ion-image' : kind} f-30`);
}

/** The name as people wrote it: an address holds it encoded. */
function shownName(link: string): string {
  const name = fileNames.getFileName(link);
  if (name === link) return link;
  try {
    return name === 'undefined' ? '' : decodeURIComponent(name);
  } catch {
    return name;
  }
}

function showParked(area: JQuery, marker: string): void {
  readParked(marker, null, (record) => {
    const file = record?.upload.file;
    if (!file) return;
    const name = file.name || label('picture'); // a screenshot gets its name with the upload
    const kind = kindOf(name);
    if (kind !== PICTURE) area.find('.vrel-upload-icon i').attr('class', `kesto-icon ${kind} f-30`);
    area.find('.vrel-upload-file-name').text(name);
  });
}

/** On a device with an opener for files people choose what happens. */
function open(area: JQuery, name: string, link: string, event: JQuery.TriggeredEvent): void {
  if (hasOpener()) {
    const choices = [
      btn('', label('open'), () => openFile(link)),
      btn('', label('download'), () => vrel.plugins.fileOpener2(name, link)),
    ];
    openMenu(area, choices, event);
  } else openFile(link);
}

const hasOpener = (): boolean => isDeviceApp && !!globalThis.cordova?.plugins?.fileOpener2;

/** The web view of the installed app downloads nothing. */
function download(link: string, name: string): void {
  if (hasOpener()) vrel.plugins.fileOpener2(name, link);
  else if (link.includes('/kesto-storage')) window.open(link, '_blank', 'noopener');
  else files.download(link, `${name || 'file'}.${fileNames.getFileEnding(link)}`);
}
