import { react, renew } from '../../core/react';
import { finalize } from './prepare';

/** Brings all open pages and the side menu in line with the content and the language. */
export function refresh(): void {
  renew($('.main[id="content"]'));
  app.init['sidebar-set'] = false;
  sidebar.clear();
  sidebar.set();
  finalize();
  react.labels();
}
