import { active, shownMember } from './active';
import { dialogWish } from './dialog-wish';

/** The way to another app, from the tap until that one stands on the screen. */
export interface Trip {
  /** The guest has chosen another app since, or gone on where they are. */
  isOff: boolean;
}

let present: Trip | undefined;

export const presentTrip = (): Trip | undefined => present;

export function setOff(): Trip {
  callOff();
  present = { isOff: false };
  return present;
}

export function arrive(trip: Trip | undefined): void {
  if (present === trip) present = undefined;
}

/**
 * To be called when the guest goes on in the app that is on the screen, and before they get anything new: neither the other
 * app nor a dialog that comes late must open over it.
 */
export function stayHere(): void {
  dialogWish.drop();
  if (!present) return;
  callOff();
  keepOpenMember();
  loader.stop();
}

function callOff(): void {
  if (present) present.isOff = true;
  present = undefined;
}

/** The member that is open counts as open, and not the one that was about to. */
export function keepOpenMember(): void {
  active.override_hotel = shownMember() || null;
}
