// Under these names the device keeps who its customer is.

/** Address and password of the temporary user, a secret. */
export const TEMPORARY_LOGIN = 'localUser.fb_temp';
/** Stands among the secrets too: a device may drop its plain store alone, and the guest would be lost. */
export const TEMPORARY_UID = 'localUser.fb_temp2';

/** A customer's key to the platform's servers, a secret. */
export const serverTokenOf = (uid: string): string => `fbt.${uid}`;
