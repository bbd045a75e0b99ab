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

/** When the records were written. The times in them that begin with 1768 are near it. */
export const WRITTEN_AT = '2026-01-15T12:00:00Z';
const [QUARTER, DAY] = [900, 86400];

/**
 * A fresh copy of all records, as if they had been written at that time. The ports 8100 and 8101 in them stand for
 * those in use.
 */
export function demoRecords(ports: Ports, at = new Date().toISOString()): any {
  const text = JSON.stringify(RECORDS);
  return JSON.parse(
    text
      .replaceAll('localhost:8100', `localhost:${ports.app}`)
      .replaceAll('localhost:8101', `localhost:${ports.hosted}`)
      .replace(/\b1768\d{6}\b/g, (time) => String(moveTime(Number(time), at))),
  );
}

/** What is new stays as new. Older times move by whole days, and so keep their hour: nobody buys at night. */
function moveTime(time: number, at: string): number {
  const [written, now] = [WRITTEN_AT, at].map((moment) => Date.parse(moment) / 1000);
  const step = written - time < DAY / 2 ? QUARTER : DAY;
  return time + Math.round((now - written) / step) * step;
}
