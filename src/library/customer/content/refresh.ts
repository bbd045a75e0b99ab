import { react } from '../../core/react';
import { finalize } from './prepare';

/** Brings all open pages and the side menu in line with the content and the language. */
export function refresh(): void {
  react.react(null, null, $('.main[id="content"]'));
  (app.init as Record<string, any>)['sidebar-set'] = false;
  sidebar.clear();
  sidebar.set();
  finalize();
  react.labels();
}
