// Plug-ins pass arguments by position. Our own code calls what lies behind.
import { askToSign, type Signing } from './signature';

/** Lets somebody sign: in a dialog that hands over the picture, or in a container whose owner reads the pad. */
export function sign(
  onConfirm?: Signing['onConfirm'],
  tooltip?: unknown,
  container?: Signing['container'],
  onPad?: Signing['onPad'],
): void {
  askToSign({ onConfirm, tooltip, container, onPad });
}
