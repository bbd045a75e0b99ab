import { address } from '../../../library/server/addressee';
import { globalsOwner } from '../../../library/server/fields';
import type { Modal } from '../../../library/ui/modal/options';
import { openDialogs } from '../../../library/ui/modal/stack';
import { deepMerge } from '../../../pure/deep-merge';
import type { Unset } from '../../../pure/nothing';
import { registry } from '../../../pure/registry';
import { sameId } from '../../../pure/same-id';
import { sameValue } from '../../../pure/same-value';
import type { Addressee } from '../../../types/request';
import { CONTEXT, context, inContext } from '../../expressions/context';
import type { Id } from '../definition';
import { engine, instanceOf, isOnPage } from '../state';

type Values = Record<string, any>;

/**
 * All that follows from one click. There is one context, and people click on while servers work: so a run keeps the rows
 * that it began with and the results of its flows, and puts them in place for each of its steps. The replies to its
 * requests count as steps; other callbacks do when they are wrapped in `withOwnGlobals`.
 */
export interface Run {
  /** Of the click, and the run that has opened it. */
  view: string;
  opener?: Run;
  /** By view. */
  rows: Map<string, Values>;
  /** By workflow. They stay in the context between steps, for the views that the workflow opens. */
  results: Map<string, Values | undefined>;
  /** By workflow: how many of its flows are at work, and whether one of its branches has come to an end. */
  branches: Map<string, { open: number; hasEnded: boolean }>;
  /** By flow: the dialogs of this run that want to hear of a success inside them. */
  onSuccess: Map<string, { dialog: Modal; tell: () => void }>;
  /** Of work that is replayed: nothing of it shows in the context of the people who work meanwhile. */
  apart?: Apart;
  /** Dialogs that it must not close. */
  spared?: JQuery;
}

interface Apart {
  context: Values;
  parameters: Values | undefined;
  /** Another one may have taken its place on the screen. */
  app: Addressee | undefined;
}

let running: Run | undefined;
let leave: (() => void) | undefined;
/** By instance. */
const openers = new Map<string, Run>();

/** Does work in the run that is at work, else in a new one that begins in this view. */
export function inRun(instanceId: string | Unset, work: (run: Run) => void): void {
  const run = running ?? newRun(instanceId);
  within(run, () => work(run));
}

/** Does work, and all that follows from it, with a context, parameters and an app of its own. */
export const inContextApart = (apart: Apart, work: () => void): void => within({ ...emptyRun(), apart }, work);

const AWAITS_REPLAY = 'data-awaits-replay';

/** When work is kept on the device, the dialogs that its workflow would close next may stay open until the replay. */
export const awaitReplay = (): void => void openDialogs().attr(AWAITS_REPLAY, 1);

/** In those that people have opened since, they may be writing. */
export function spareNewDialogs(): void {
  if (running) running.spared = openDialogs().not(`[${AWAITS_REPLAY}]`);
}

const emptyRun = (): Run => ({
  view: '',
  rows: new Map(),
  results: new Map(),
  branches: new Map(),
  onSuccess: new Map(),
});

/** What a plug-in opens inside a view belongs to whoever has opened that one. */
export function noteOpener(instanceId: string, around?: string): void {
  const opener = running ?? openers.get(around ?? '');
  if (opener) openers.set(instanceId, opener);
}

/** Does work for an open view with the rows and results that it was opened with. */
export function asOpened(instanceId: string, work: () => void): void {
  const opener = openers.get(instanceId);
  if (opener) within(opener, work);
  else work();
}

/**
 * The view that was opened last, and whose row some flows work on. One that another click has opened and that has gone
 * again, with its dialog, is nobody's choice any more.
 */
export function activeView(): Id {
  const { active_view, instanceOptions } = engine;
  const shown = Object.keys(instanceOptions).filter((id) => sameId(instanceOptions[id].viewId, active_view));
  const isLeft = shown.length > 0 && !shown.some((id) => isOnPage(id) || openers.get(id) === running);
  return (isLeft && running?.view) || active_view;
}

/**
 * A dialog that was left before the run has opened this one is answered no more. Returns what answers this one from outside
 * of all dialogs, while it is open.
 */
export function awaitSuccess(run: Run, flow: string, dialog: Modal, tell: () => void): () => void {
  const { onSuccess } = run;
  for (const [key, earlier] of onSuccess) if (!openDialogs().is(earlier.dialog)) onSuccess.delete(key);
  onSuccess.set(flow, { dialog, tell });
  return () => {
    if (running?.opener || onSuccess.get(flow)?.tell !== tell || !openDialogs().is(dialog)) return;
    onSuccess.delete(flow);
    within(run, tell);
  };
}

/** Tells the dialogs in which the run has begun. Any other one may have been left without an answer. */
export function tellSuccess(run: Run): void {
  const waiting = openersOf(run).flatMap(({ onSuccess }) => [...onSuccess.values()]);
  // An answer may open the next dialog, which waits for its own.
  for (const { onSuccess } of openersOf(run)) onSuccess.clear();
  for (const { tell } of waiting) tell();
}

/** By workflow: the results that stand in the context between two steps. */
const left = new Map<string, Values>();

/** To be called when a flow goes on: a plug-in's may have written its result while no run was at work. */
export function takeLateResult(run: Run, workflowId: Id, flowId: Id): void {
  const result = inContext(workflowId, flowId);
  const known = left.get(String(workflowId))?.[flowId];
  // What another click has left there isn't meant.
  if (running || result === undefined || sameValue(result, known)) return;
  within(run, () => context.PushToGCData(workflowId, flowId, result));
}

/** From here on the run has results of this workflow for itself. It begins with those that the context holds. */
export function ownResults(run: Run, workflowId: Id): void {
  const key = String(workflowId);
  if (run.results.has(key)) return;
  const found = inContext(key);
  run.results.set(key, found && copy(found));
  putResults(key, run.results.get(key));
}

/** The results go from the context, and so from the run that is at work. */
export const dropResults = (workflowId: string): void => putResults(workflowId, undefined);

function newRun(instanceId: string | Unset): Run {
  const opener = openers.get(instanceId || '');
  const view = String(instanceOf(instanceId)?.viewId ?? '');
  const clicked = Object.entries<any>(inContext() ?? {}).filter(([, entry]) => entry?.DataSources);
  const rows = new Map(clicked.map(([key, entry]) => [key, copy(entry.DataSources)]));
  const results: Run['results'] = new Map();
  for (const [key, found] of opener?.results ?? []) if (found) results.set(key, copy(found));

  // Rows travel both ways: this click means the one for which its view was opened, and those who have opened the view
  // wait for the one that is picked in it.
  const picked = rows.get(view);
  for (const above of openersOf(opener)) {
    if (above.view === view) continue;
    const theirs = above.rows.get(above.view);
    if (theirs) rows.set(above.view, copy(theirs));
    if (picked) above.rows.set(view, copy(picked));
    else above.rows.delete(view);
  }
  return { ...emptyRun(), view, opener, rows, results };
}

/** The nearest comes last. */
function openersOf(nearest: Run | undefined): Run[] {
  const chain: Run[] = [];
  for (let run = nearest; run; run = run.opener) chain.unshift(run);
  return chain;
}

const copy = (values: Values): Values => deepMerge({}, values);

/** One run at a time is in place: a step that sets off one of another run steps aside meanwhile. */
function within(run: Run, work: () => void): void {
  const outer = running;
  switchTo(run);
  try {
    work();
  } finally {
    switchTo(outer);
  }
}

function switchTo(run: Run | undefined): void {
  if (run === running) return;
  leave?.();
  running = run;
  leave = run && (run.apart ? enterApart(run.apart) : enter(run));
  globalsOwner.resume = run && ((later) => within(run, later));
}

function enter(run: Run): () => void {
  const { rows, results, branches } = run;
  const others = new Map([...rows.keys()].map((view) => [view, inContext(view, 'DataSources')]));
  for (const [key, found] of results) putResults(key, found);
  for (const [view, row] of rows) registry('$KESTO_GLOBALS', CONTEXT, view).DataSources = row;

  return () => {
    for (const key of results.keys()) {
      const found = inContext(key);
      const kept = found && copy(found);
      left.set(key, kept);
      if (found || branches.get(key)?.open) results.set(key, kept);
      else results.delete(key);
    }
    for (const [view, other] of others) {
      const row = inContext(view, 'DataSources');
      if (!row) {
        rows.delete(view);
        continue;
      }
      rows.set(view, copy(row));
      // What a flow has written into the row stays, unless another one has been clicked since.
      if (!other) delete inContext(view).DataSources;
      else if (!sameId(other.id, row.id) || String(other.$moduleId) !== String(row.$moduleId))
        inContext(view).DataSources = other;
    }
    tellOpeners(run);
  };
}

/** Flows may have written into the row since it was picked. */
function tellOpeners({ view, opener, rows }: Run): void {
  const picked = rows.get(view);
  for (const above of openersOf(opener))
    if (picked && above.view !== view && sameId(above.rows.get(view)?.id, picked.id))
      above.rows.set(view, copy(picked));
}

/** A view and a workflow may have the same id, and so the same place: the view's row stays. */
function putResults(key: string, results: Values | undefined): void {
  const row = inContext(key, 'DataSources');
  const { DataSources: _row, ...flows } = results ?? {};
  if (results || row) registry('$KESTO_GLOBALS', CONTEXT)[key] = { ...flows, ...(row && { DataSources: row }) };
  else delete inContext()?.[key];
}

function enterApart(apart: Apart): () => void {
  const swap = (): void => {
    const live = { context: inContext(), parameters: globalThis.$PARAMETERS, app: address(apart.app) };
    if (apart.context) registry('$KESTO_GLOBALS')[CONTEXT] = apart.context;
    else kesto_reset_global_variable(CONTEXT);
    globalThis.$PARAMETERS = apart.parameters;
    Object.assign(apart, live);
  };
  swap();
  return swap;
}
