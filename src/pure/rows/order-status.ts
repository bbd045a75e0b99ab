import { own } from '../own';

interface Status {
  stage:
    | 'waiting' // for somebody who takes it up
    | 'running'
    | 'answered' // a request that was granted or denied
    | 'done'
    | 'cancelled'; // costs nothing
  colour: 'grey' | 'blue' | 'yellow' | 'green' | 'orange' | 'red';
  icon: string;
  /** What staff do by a press on it: cancel or take up, take up no longer, restore. */
  press?: 'clarify' | 'reset' | 'restore';
}

/** What may become of an order's row. The word for each is the text `order_status_<key>`. */
export const ORDER_STATUSES = {
  sent: { stage: 'waiting', colour: 'grey', icon: 'ion-clock', press: 'clarify' },
  new: { stage: 'waiting', colour: 'green', icon: 'ion-android-notifications', press: 'clarify' },
  running: { stage: 'running', colour: 'blue', icon: 'ion-ios-stopwatch', press: 'reset' },
  participating: { stage: 'running', colour: 'blue', icon: 'ion-ios-stopwatch' },
  wait: { stage: 'running', colour: 'yellow', icon: 'ion-clock' },
  chatting: { stage: 'running', colour: 'yellow', icon: 'ion-chatbubble' },
  granted: { stage: 'answered', colour: 'green', icon: 'ion-checkmark' },
  confirmed: { stage: 'answered', colour: 'green', icon: 'ion-checkmark' },
  denied: { stage: 'answered', colour: 'orange', icon: 'ion-close-circled' },
  finished: { stage: 'done', colour: 'green', icon: 'ion-checkmark', press: 'clarify' },
  storno: { stage: 'cancelled', colour: 'red', icon: 'ion-close-circled', press: 'restore' },
  wrong: { stage: 'cancelled', colour: 'red', icon: 'ion-close-circled' },
  deleted: { stage: 'cancelled', colour: 'red', icon: 'ion-close-circled', press: 'restore' },
  calling: { stage: 'done', colour: 'red', icon: 'ion-android-notifications' },
  active: { stage: 'done', colour: 'red', icon: 'ion-android-notifications' },
} satisfies Record<string, Status>;

export type OrderStatus = keyof typeof ORDER_STATUSES;

const REJECTED: Status = { stage: 'answered', colour: 'red', icon: 'ion-close-circled' };
/** Servers may be newer than the app. Staff can finish such a row like any other. */
const UNKNOWN: Status = { stage: 'running', colour: 'red', icon: 'ion-ios-stopwatch' };

/** A row without a status was rejected. */
export function getStatus(status: unknown): Status {
  if (!status) return REJECTED;
  return own<Status>(ORDER_STATUSES, String(status)) ?? UNKNOWN;
}

export const getStatusColor = (status: unknown): string => getStatus(status).colour;

export function statusesIn(...stages: Status['stage'][]): string[] {
  return Object.keys(ORDER_STATUSES).filter((status) => stages.includes(getStatus(status).stage));
}
