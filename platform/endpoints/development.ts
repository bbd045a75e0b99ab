import { Readable } from 'node:stream';
import type { Call } from '../server/call';
import { Reply } from '../server/reply';
import type { Route } from '../server/route';
import type { State } from '../state';

export const developmentRoutes: Route[] = [['GET', 'SWITCH', '__started', tellStart]];

/** Reloads the page once another run of the platform answers than the one that sent it. */
export const reloader = ({ started }: State): string => `<script>
  new EventSource('/__started').onmessage = ({ data }) => data === '${started}' || location.reload();
</script>
`;

/** The answer never ends, so that the page notices when the platform does, and asks again. */
function tellStart({ state }: Call): Reply {
  const stream = new Readable({ read() {} });
  stream.push(`retry: 100\ndata: ${state.started}\n\n`);
  return new Reply(stream, 'text/event-stream');
}
