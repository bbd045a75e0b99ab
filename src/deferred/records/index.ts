import { ask } from '../../library/server/ask';
import { isOn } from '../../pure/flag';
import type { Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import type { Answered } from '../../types/request';
import { type CachedRow, emptyTable, findRow, hasTable, putRow, storeTable } from '../rows/cached-rows';
import { getElementType } from '../rows/element-type';
import { openRecordForm } from './open-record-form';
import { inspect, recordOfTask, replay } from './replay';
import { set } from './write';

/** Writing records. */
export const content = {
  set,
  set_$_offline: replay,
  set_$_offline_inspect: inspect,
  set_$_offline_record: recordOfTask,
};

/** Forms that the servers define, and the rows behind them. */
export const orm = {
  new: openRecordForm,
  getElementType,

  /** Reads one record into the cache; the callback gets the whole reply. For plug-ins. */
  getEditData(name: string, id: unknown, callback?: Answered): void {
    const answered = (reply: any): void => {
      if (reply?.result) orm.registerData(name, id, reply.result);
      if (callback) callback(reply);
    };
    ask({ target: 'ORM/Forms/GetData', fields: { t: name, id }, answered, withLoader: true });
  },

  /** Writes fields into a row; row and table are made when they are missing. */
  registerData(table: string, id: unknown, fields: CachedRow | Unset, keepsExisting?: unknown): void {
    if (!hasTable(table)) storeTable(table, emptyTable());
    const kept = isOn(keepsExisting) ? findRow(table, id) : undefined;
    putRow(table, id, Object.fromEntries(Object.entries(fields || {}).filter(([field]) => !own(kept, field))));
  },

  /** The kinds of articles that can be bought. For plug-ins. */
  getBuyables(): string[] {
    const kinds = Object.entries(window.$KESTO_ELEMENT_TYPES?.articles ?? {});
    return kinds.filter(([, kind]) => isOn(kind?.buyable)).map(([name]) => name);
  },
};
