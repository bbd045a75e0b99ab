import columns from './columns.json';
import kitchenApp from './harbour-kitchen/app.json';
import kitchenContent from './harbour-kitchen/content.json';
import customers from './harbour-kitchen/customers.json';
import kitchenForms from './harbour-kitchen/forms.json';
import kitchenModules from './harbour-kitchen/modules.json';
import orders from './harbour-kitchen/orders.json';
import kitchenStaff from './harbour-kitchen/staff.json';
import kitchenTables from './harbour-kitchen/tables.json';
import { tools } from './harbour-kitchen/tools';
import bakeryApp from './mill-bakery/app.json';
import bakeryContent from './mill-bakery/content.json';
import townApp from './old-town/app.json';
import townContent from './old-town/content.json';

const RECORDS = {
  apps: [
    {
      ...kitchenApp,
      content: kitchenContent,
      ...kitchenStaff,
      tables: kitchenTables,
      forms: { ...kitchenForms, ...tools.forms },
      ...kitchenModules,
      modules: { ...kitchenModules.modules, ...tools.modules },
      moduleRows: { ...kitchenModules.moduleRows, ...tools.moduleRows },
      newRows: { ...kitchenModules.newRows, ...tools.newRows },
    },
    { ...bakeryApp, content: bakeryContent },
    { ...townApp, content: townContent },
  ],
  columns,
  customers,
  orders,
};

export interface Ports {
  app: number;
  hosted: number;
}

/** A fresh copy of all records. The ports 8100 and 8101 in them stand for those in use. */
export function demoRecords(ports: Ports): any {
  const text = JSON.stringify(RECORDS);
  return JSON.parse(
    text
      .replaceAll('localhost:8100', `localhost:${ports.app}`)
      .replaceAll('localhost:8101', `localhost:${ports.hosted}`),
  );
}
