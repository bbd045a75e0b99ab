/**
 * Who the current customer is: an account of the hosted service, or a guest whom the platform made up and who is not
 * signed in there.
 */
export interface CustomerIdentity {
  uid: string;
  /** Carries the app's package id at its end, so that one address can have an account in each app. */
  email: string | null;
  displayName?: string | null;
  photoURL?: string | null;
  emailVerified?: boolean;
  providerData?: ({ providerId: string; displayName: string | null } | null)[];
  updateProfile?(profile: object): Promise<void>;
  /** Only a made-up guest has these. */
  isNewFakeSystem?: true;
  currentUser?(): CustomerIdentity;
}

/** What a customer has told the business. Its own fields stand beside these. */
export interface CustomerProfile {
  displayName?: string;
  email?: string;
  /** A flag under `segment_id_<id>` for each group of customers that this one is in. */
  segments?: Record<string, unknown>;
  [field: string]: any;
}
