import { pageRoutes } from './endpoints/app-page';
import { contentDownloadRoutes } from './endpoints/content-download';
import { fileRoutes } from './endpoints/files';
import { staffLoginRoutes } from './endpoints/staff-login';
import { startRoutes } from './endpoints/start';
import type { Route } from './server/route';

/** Everything that the app's servers answer. The page comes last: it answers what nobody else does. */
export const routes: Route[] = [
  ...startRoutes,
  ...staffLoginRoutes,
  ...contentDownloadRoutes,
  ...fileRoutes,
  ...pageRoutes,
];
