/** Begins the codes by which a screen hands a task to a phone. A path in the realtime database follows. */
export const PAIRING = 'VQC//KestoConnectionEstablisher//';
