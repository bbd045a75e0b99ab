import { kitRoutes, pageRoutes } from './endpoints/app-page';
import { contentDownloadRoutes } from './endpoints/content-download';
import { customModuleRoutes } from './endpoints/custom-modules';
import { customerRoutes } from './endpoints/customers';
import { developmentRoutes } from './endpoints/development';
import { fileRoutes } from './endpoints/files';
import { fontRoutes } from './endpoints/fonts';
import { orderingRoutes } from './endpoints/ordering';
import { outsideRoutes } from './endpoints/outside-services';
import { passwordRoutes } from './endpoints/passwords';
import { paymentRoutes } from './endpoints/payments';
import { staffLoginRoutes } from './endpoints/staff-login';
import { startRoutes } from './endpoints/start';
import { stationRoutes } from './endpoints/station';
import { switchRoutes } from './endpoints/switches';
import { tableRoutes } from './endpoints/tables';
import { translationRoutes } from './endpoints/translation';
import { webPageRoutes } from './endpoints/web-pages';
import type { Route } from './server/route';

/** Everything that the app's servers answer. The page comes last: it answers what nobody else does. */
export const routes: Route[] = [
  ...startRoutes,
  ...staffLoginRoutes,
  ...contentDownloadRoutes,
  ...customerRoutes,
  ...passwordRoutes,
  ...orderingRoutes,
  ...paymentRoutes,
  ...stationRoutes,
  ...tableRoutes,
  ...customModuleRoutes,
  ...translationRoutes,
  ...outsideRoutes,
  ...webPageRoutes,
  ...fontRoutes,
  ...switchRoutes,
  ...developmentRoutes,
  ...kitRoutes,
  ...fileRoutes,
  ...pageRoutes,
];
