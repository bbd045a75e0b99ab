import { vi } from 'vitest';
import type { TableDefinition } from '../../../src/deferred/tables/definition';
import { fakeServers } from './fake-servers';
import { runningApp } from './running-app';

export const settle = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

/** Servers with so many rows under any name, for a unit test with fake timers. `next` holds replies that go first. */
export function fakeTables(total = 45) {
  const popups = runningApp();
  const asked: Record<string, any>[] = [];
  const next: ([status: number, body: object, late?: number] | null)[] = [];
  const structure = { name: { type: 'text', label: 'Name', qable: 1 } };
  const calls = fakeServers(({ url, fields }) => {
    if (!url.endsWith('RFT/Get')) return [200, { validation: true, CHECK: true }];
    const query = { ...JSON.parse(fields.F), size: Number(fields.I) };
    asked.push(query);
    if (next.length) return next.shift();
    const all = Array.from({ length: total }, (_, index) => index + 1);
    const ids = query.all ? all : all.slice((query.p - 1) * query.size, query.p * query.size);
    const rows = Object.fromEntries(ids.map((id) => [id, { name: `<b>${id}` }]));
    return [200, { [fields.A]: [rows, structure, '', '', ids], count: { result: total } }];
  });
  return { asked, next, calls, popups };
}

/** A table of the servers in a container of its own, once its first answer is in. */
export async function pagedTable(definition: Partial<TableDefinition> = {}) {
  const container = $('<div>').appendTo(document.body);
  const paged = new vrel.qable.lazy({ id: 'sales', RFT: true, container, ...definition });
  await settle();
  return paged;
}

export function clearTables(): void {
  vrel.modal.closeAll();
  $(document.body).empty();
  for (const id of Object.keys(vrel.qable.instances)) delete vrel.qable.instances[id];
  Object.assign(globalThis, { localCache: {}, innerHeight: 768 });
}
