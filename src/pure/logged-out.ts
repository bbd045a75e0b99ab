/** What the record `app` says while neither staff nor a guest of a room are logged in. */
export const LOGGED_OUT = { station_enabled: false, customer_enabled: false };
