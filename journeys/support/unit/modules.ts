import { afterEach, beforeEach, vi } from 'vitest';
import type { Flow, ModuleRecord } from '../../../src/deferred/modules/definition';
import { type Call, fakeServers } from './fake-servers';

/** For unit tests of custom modules: the clock is the test's, and nothing of one test reaches the next. */
export function withModules(): void {
  beforeEach(() => {
    vi.useFakeTimers();
    vrel.firebase.auth.login_check_done = true;
    globalThis.$PARAMETERS = {};
    kesto_reset_global_variable('GC-DATA');
    vrel.custom_modules.loaded_modules = {};
  });
  afterEach(async () => {
    vrel.modal.closeAll(true);
    loader.stop();
    $('[data-gc-instance]').remove();
    await vi.advanceTimersByTimeAsync(1000);
    for (const name of Object.keys(localCache)) if (name.startsWith('GC-M')) delete (localCache as any)[name];
    vi.useRealTimers();
    vi.restoreAllMocks();
  });
}

/** Module 3 is in memory. Workflow 7 consists of these flows, each after the one before unless it says otherwise. */
export function moduleWith(flows: Flow[], more: Partial<ModuleRecord> = {}): void {
  const chained = flows.map((flow, place) => [place + 1, { flow_chain: place || '', ...flow }]);
  vrel.custom_modules.loaded_modules[3] = {
    cols: {},
    views: { 1: {} },
    ...more,
    workflows: { 7: { workflow_type: 'click', flows: Object.fromEntries(chained) }, ...more.workflows },
  };
}

/** Opens a view of module 3 on the page. */
export function openView(viewId: number | string = 1, opts?: object): { container: JQuery; instanceId: string } {
  const container = $('<div>').appendTo(document.body);
  vrel.custom_modules.views.init(3, viewId, null, container, false, '', '', false, false, opts);
  return { container, instanceId: container.attr('data-gc-instance') as string };
}

export const settle = (milliseconds = 100): Promise<unknown> => vi.advanceTimersByTimeAsync(milliseconds);

export const contextOf = (call: Call): Record<string, any> => JSON.parse(call.fields['GC-DATA']);

/** Servers whose answers the test gives by hand, in any order. */
export function slowServers(): (Call & { answer(body: unknown, status?: number): Promise<unknown> })[] {
  const calls = fakeServers(() => null) as ReturnType<typeof slowServers>;
  const send = $.ajax;
  vi.spyOn($, 'ajax').mockImplementation((settings: any) => {
    const outcome = $.Deferred();
    send(settings);
    calls[calls.length - 1].answer = (body, status = 200) => {
      if (status === 200) outcome.resolve(body);
      else outcome.rejectWith(settings, [{ status, responseText: '' }, 'error', '']);
      return settle();
    };
    return outcome.promise() as any;
  });
  return calls;
}
