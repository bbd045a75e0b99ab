import { pageRoutes } from './endpoints/app-page';
import { contentDownloadRoutes } from './endpoints/content-download';
import { customerRoutes } from './endpoints/customers';
import { developmentRoutes } from './endpoints/development';
import { fileRoutes } from './endpoints/files';
import { passwordRoutes } from './endpoints/passwords';
import { staffLoginRoutes } from './endpoints/staff-login';
import { startRoutes } from './endpoints/start';
import { switchRoutes } from './endpoints/switches';
import { webPageRoutes } from './endpoints/web-pages';
import type { Route } from './server/route';

/** Everything that the app's servers answer. The page comes last: it answers what nobody else does. */
export const routes: Route[] = [
  ...startRoutes,
  ...staffLoginRoutes,
  ...contentDownloadRoutes,
  ...customerRoutes,
  ...passwordRoutes,
  ...webPageRoutes,
  ...switchRoutes,
  ...developmentRoutes,
  ...fileRoutes,
  ...pageRoutes,
];
