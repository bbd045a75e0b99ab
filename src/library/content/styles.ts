import { applyTokens } from '../ui/tokens';

/** Gives the page the colours of the app's settings. */
export function styles(): void {
  applyTokens(global_settings, app.station_enabled);
}
