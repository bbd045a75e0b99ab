import type { Unset } from '../pure/nothing';

/** What is asked of the platform's servers, and who gets the result. */
export type Question = CloudQuestion | MainQuestion;

interface AnyQuestion {
  /** The endpoint, such as "Order/Send". */
  target: string;
  fields?: Fields | Unset;
  answered?: Answered;
  timeout?: TimeLimit;
  retries?: Retries;
  /** Picks the failures that a repeat wouldn't change, such as `isRefusal`. They are told at once. */
  isFinal?: (failure: FailedRequest) => boolean;
  /** Unless given, nobody hears of the outcome when whoever has asked is gone; a customer's request counts as failed. */
  outlivesLogin?: boolean;
  /** Unless given: the stored session, else the customer, else nobody. */
  auth?: AuthMode | Unset;
}

export interface CloudQuestion extends AnyQuestion {
  /** The cloud host of the running app; with "plugin" the target begins with the name of the plug-in that answers there. */
  to?: 'cloud' | 'plugin';
  /** Unless given: the app whose content is on the screen. */
  app?: Addressee;
  /** Whoever gives it deals with a failure; else the user is told. A reply with `pdo_error` comes here, and alone. */
  failed?: Failed;
  /** The user is told although `failed` is given, which then only tidies up. */
  showsFailure?: boolean;
  /** POST unless given. */
  method?: string | Unset;
  /** Shows the page's loader meanwhile. */
  withLoader?: boolean;
}

export interface MainQuestion extends AnyQuestion {
  to: 'main';
  /**
   * A failure is reported and never shown, so whoever starts the loader gives it. It gets the failed request, if one was
   * sent, and a reply with `pdo_error` counts as an answer.
   */
  failed?: ((failure?: FailedRequest) => void) | Unset;
  /** Of a task that is replayed: with the form of an earlier attempt the servers know work that they have done already. */
  replayed?: ReplayedTask;
  offline?: {
    method?: OfflineMethod | Unset;
    /** Gets the kept reply in place of `answered`, and hears that a task was queued. */
    answered?: Answered;
    /** No answer has come, so the work may be done all the same. The device may still keep it as a task. */
    unanswered?: () => void;
    /** Kept replies of one group can be changed together. */
    group?: string | number | Unset;
    /** Sends even while the device counts as offline; the reply is still kept. */
    sendsAnyway?: boolean;
  };
}

/** The fields of a request. Nested records and lists travel as a form with bracketed names. */
export type Fields = Record<string, any>;

/** Who is calling: a customer, a session with the older station keys or with login tokens, or nobody. */
export type AuthMode = 'FIREBASE' | 'firebase' | 'QK_AUTH' | 'kesto-token' | 'NO_AUTHENTICATION';

/** Milliseconds; true for 15 s, left open for no limit at all, and not given for the 65 s of every request. */
export type TimeLimit = number | true | Unset;

/** How often a failed request is sent again; true for three times. */
export type Retries = number | true | Unset;

export type Answered = ((reply?: any) => void) | Unset;

/** Gets the failed request, the platform's error text, and the server's own message or "Error". */
export type Failed = ((request?: any, errorText?: string, message?: any) => void) | Unset;

/** As much of a failed request as callers read. Without a server token a request fails before it is sent. */
export type FailedRequest = Pick<
  JQuery.jqXHR,
  'readyState' | 'status' | 'statusText' | 'responseText' | 'responseJSON'
>;

/** What a main-server request does while the device is offline. */
export type OfflineMethod = 'cache' | OfflineTask | OfflineUpload;

/** Work for a function of `vrel`, named by its path, that is done when the network is back. */
export interface OfflineTask {
  /** Tasks of earlier builds have neither this nor an owner. */
  id?: string;
  owner?: string;
  /** Where a guest has made it, when its arguments don't name the app: it waits until that one is open again. */
  host?: string;
  task: string;
  /** `sentForm` joins them with each attempt that goes out. */
  arguments: Record<string, any> & { onOffline?: () => void; sentForm?: string; app?: Addressee };
  created_date?: number;
  /** Grows each time that the task goes out. */
  attempts?: number;
}

/** The app that a question is for, by its uid, and how it is reached. */
export interface Addressee {
  uid: string | undefined;
  host: string | undefined;
  /** The member of a group that was open, or 0. */
  member: string | 0;
  serverToken: string | undefined;
  /** The host of the app that runs, which may be a group. */
  origin: string;
  store: string | number;
}

/** The arguments of a task that is on its way, and what is said and heard of the request. */
export interface ReplayedTask {
  taskId?: string;
  app?: Addressee;
  sentForm?: string;
  /** Gets the form before it goes out, and lets it go by calling `send`. */
  onSend?: ((form: string, send: () => void) => void) | Unset;
  failure?: FailedRequest;
}

export interface OfflineUpload {
  upload: {
    /** Only files ("file") and data addresses ("data_url") can be kept. */
    type: string;
    file: any;
    fb_folder: string;
    file_extension: string;
    dataString?: string;
    isDownloadedToLocalDevice?: boolean;
  };
  created_date?: number;
}
