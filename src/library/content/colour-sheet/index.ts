import { parseJson } from '../../../pure/json';
import { lastLook } from '../../../pure/last-look';
import { isStationPage } from '../../../pure/station-page';
import type { Settings } from '../../../types/settings';
import { CLOSED_VALUES, isClosedValue } from '../../core/closed-value';
import { deferredScripts } from '../../core/deferred-scripts';
import { applyTokens, embedded } from '../../ui/tokens';
import { follow } from '../view/follow';
import { writeButtons } from './buttons';
import { writeCustomColours } from './custom-colours';
import {
  isWithoutFont,
  writeDialogs,
  writeFields,
  writeFont,
  writeGradient,
  writeIcons,
  writeLogin,
  writePage,
} from './rules';

/** In this order: later rules win. */
const WRITERS: ((settings: Settings) => string[])[] = [
  writeLogin,
  writePage,
  writeButtons,
  writeFont,
  writeGradient,
  writeIcons,
  writeFields,
  writeDialogs,
  writeCustomColours,
];

let stop = (): void => {};

/** Colours the app. The sheet follows the settings, as long as they stay the same object. */
export function styles(): void {
  stop();
  const present = $('style.kesto-designer#user-styles');
  const sheet = present.length ? present : $('<style class="kesto-designer" id="user-styles">').appendTo(document.body);
  stop = follow({ global_settings }, (page) => {
    const text = writeStyles(page.global_settings);
    // Settings arrive several times during a start. The browser need not style the page anew each time.
    if (sheet.text() !== text) sheet.text(text);
  });
}

/** A stranger's words in a dialog stay inside it, whatever they carry. In the pages they do so anyway. */
const STRANGERS_DIALOGS = '.vrelModal-wrap { contain: paint; }';

/** Stations only take the main colour and the font: staff find everything where they know it, whatever guests see. */
function writeStyles(given: Settings): string {
  const isStation = isStationPage();
  const isStranger = !!given[CLOSED_VALUES];
  const settings = isStranger ? closedValues(given) : given;
  const tokens = applyTokens(isStation ? { mobile_color: settings.mobile_color } : settings, isStation);
  deferredScripts.afterHold(() => keepLook(tokens, settings.mobile_font));
  if (isStation) writeFont(isWithoutFont() ? {} : settings);
  if (isStation) return '';
  return [isStranger ? STRANGERS_DIALOGS : '', ...WRITERS.flatMap((write) => write(settings))].join('\n').trim();
}

/** For the next start. A view of another app, whose record lacks the name, is only visited, and so is a page around ours. */
function keepLook(tokens: Record<string, string>, font: unknown): void {
  const { packageName, uid } = whitelabel?.connect ?? {};
  if (packageName && !embedded.background) lastLook.keep({ uid, tokens, font: parseJson(font).family });
}

/** The font is a record, whose name is quoted. */
const closedValues = (settings: Settings): Settings =>
  Object.fromEntries(
    Object.entries(settings).filter(
      ([name, value]) => name === 'mobile_font' || typeof value !== 'string' || isClosedValue(value),
    ),
  );
