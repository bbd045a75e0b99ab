import { popup } from '../../library/ui/popup';
import type { Unset } from '../../pure/nothing';
import { guarded } from '../../pure/run-all';
import type { ScanResult } from '../../types/shell';
import { CODE_LIST } from './follow-code';

/** Opens the scanner of the installed app. A scan that is cancelled has the empty text as its result. */
export function scan(
  scanned?: ((text: string, result: ScanResult) => void) | Unset,
  failed?: (() => void) | Unset,
): void {
  const scanner = globalThis.cordova?.plugins?.barcodeScanner;
  const read = (result: ScanResult): void => {
    loader.stop();
    if (scanned) scanned(result.text, result);
  };
  const gaveUp = (): void => {
    loader.stop();
    if (failed) failed();
    else tellOfCamera();
  };
  const settings = {
    preferFrontCamera: false,
    showFlipCameraButton: true,
    prompt: label('scanner_prompt'),
    formats: 'QR_CODE,PDF_417',
  };

  loader.start();
  if (scanner)
    vrel.try(
      () => scanner.scan(read, gaveUp, settings),
      () => popup.unknown_error(),
    );
  else popup.unknown_error();
}

/** A camera that was refused once is not asked for again. */
export function tellOfCamera(otherWay?: JQuery): void {
  popup.classic(label('sorry'), label('camera_needed'), true, [otherWay]);
}

/** Scans a code for the caller, or for the guest's list of codes; else the app does what it says. */
export function qrCode(
  _noLoader?: unknown,
  callback?: ((text: string) => void) | Unset,
  testText?: string | Unset,
): void {
  const taker = callback || guarded(() => kesto_call_function(CODE_LIST, 'getQRCodesCallback'));
  const use = (text: string): void => {
    if (taker) taker(text);
    else if (text) login.scan(text);
  };
  if (testText) use(testText);
  else scan(use);
}
