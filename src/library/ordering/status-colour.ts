import { own } from '../../pure/own';

const COLOURS: Record<string, string> = {
  sent: 'grey',
  running: 'blue',
  participating: 'blue',
  chatting: 'yellow',
  wait: 'yellow',
  finished: 'green',
  granted: 'green',
  new: 'green',
  confirmed: 'green',
  denied: 'orange',
};

/** The colour that marks an order's status. What isn't known is over, and red. */
export function getStatusColor(status: string | null): string {
  return own(COLOURS, status ?? '') ?? 'red';
}
