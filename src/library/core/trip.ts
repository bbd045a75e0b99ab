import { active } from './active';

/** The way to another app, from the tap until that one stands on the screen. */
export interface Trip {
  /** Whether the guest still waits for it. They may have chosen another app, or gone on where they are. */
  isOn(): boolean;
  end(): void;
}

let present: Trip | undefined;

export function setOff(): Trip {
  const trip: Trip = {
    isOn: () => present === trip,
    end() {
      if (trip.isOn()) present = undefined;
    },
  };
  present = trip;
  return trip;
}

export const presentTrip = (): Trip | undefined => present;

/** To be called when the guest goes on in the app that is on the screen: the other one must not open over it. */
export function stayHere(): void {
  if (!present) return;
  present = undefined;
  keepOpenMember();
  loader.stop();
}

/** The member that is open counts as open, and not the one that was about to. */
export function keepOpenMember(): void {
  active.override_hotel = null;
  active.override_hotel = active.hotel() || null;
}
