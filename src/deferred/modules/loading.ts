import { forage } from '../../library/core/forage';
import { css } from '../../library/core/style-tags';
import { ask } from '../../library/server/ask';
import { withOwnGlobals } from '../../library/server/fields';
import { modal } from '../../library/ui/modal';
import { openDialogs } from '../../library/ui/modal/stack';
import { popup } from '../../library/ui/popup';
import { isSafeName } from '../../pure/deep-merge';
import { ABORTED, showServersWords } from '../../pure/failed-request';
import { isOn, isRaised } from '../../pure/flag';
import { parseJson } from '../../pure/json';
import type { Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import { closeWaitModals } from '../../pure/wait-modals';
import type { FailedRequest } from '../../types/request';
import { accountHook } from '../accounts/sign-in/login-hook';
import { askForAccount } from './account';
import type { Id, ModuleRecord } from './definition';
import { showError } from './error-page';
import { engine, isPreview, moduleRecord } from './state';

/** Gets nothing when the servers don't know the module. */
type Loaded = (module?: ModuleRecord) => void;

export interface LoadOptions {
  noLoader?: unknown;
  /** Shows a refusal. */
  errorContainer?: JQuery | Unset;
  /** For work that nobody watches: it hears of a failure or a refusal in place of the user. */
  failed?: () => void;
}

const NO_MODULE = 'missing active module... something went wrong';

/** What the servers have delivered or refused in this visit: the stored copy has nothing to say about these. */
const answered = new Set<string>();
/** What the stored copy has brought, until the servers are asked for it. */
const unchecked = new Set<string>();
let hasVariables = false;
let readingCopy: Promise<void> | undefined;

/** Hands over a module: from memory at once, else from the stored copy or the servers, whichever has it first. */
export function getModuleData(
  moduleId?: Id | Unset,
  viewId?: Id | Unset,
  callback?: Loaded | Unset,
  opts?: LoadOptions | Unset,
): ModuleRecord | undefined {
  const id = moduleId || engine.active_module;
  if (!id) {
    alert(NO_MODULE);
    throw new Error(NO_MODULE);
  }
  const module = moduleRecord(id);
  if (module && !callback) return module;
  if (!callback) console.warn('You are accessing getModuleData without a callback and the module is not loaded!');
  if (module && callback) {
    checkCopy(id, viewId);
    callback(module);
  } else load(id, viewId, withOwnGlobals(callback || nothing), opts || {});
  return undefined;
}

const nothing = (): void => {};

/** The servers' last answer has left this module out: it may be of another project, or closed to whoever asks now. */
function checkCopy(moduleId: Id, viewId: Id | Unset): void {
  const id = String(moduleId);
  if (answered.size && !answered.has(id) && unchecked.delete(id))
    load(moduleId, viewId, nothing, { noLoader: true, failed: nothing });
}

function load(moduleId: Id, viewId: Id | Unset, loaded: Loaded, opts: LoadOptions): void {
  let [isOver, hasLoader] = [false, false];
  const startLoader = (): void => {
    hasLoader = !isPreview() && !isOn(opts.noLoader);
    if (hasLoader) loader.start();
  };
  const end = (outcome: () => void): void => {
    if (isOver) return;
    isOver = true;
    if (hasLoader) loader.stop();
    outcome();
  };
  const deliver = (): void => loaded(moduleRecord(moduleId));

  if (!engine.forageInitiated && forage.exists(engine.savingForageId)) readCopy();
  if (!readingCopy) startLoader();
  readingCopy?.then(() => (moduleRecord(moduleId) ? end(deliver) : isOver || startLoader()));

  const tell = (failure?: FailedRequest): void => {
    closeWaitModals();
    // Whoever has asked is gone, but the view is still open for the next one.
    if (failure?.statusText === ABORTED) load(moduleId, viewId, loaded, opts);
    else if (!showServersWords(failure)) popup.no_internet();
  };
  // Also when the copy answers: the servers bring it up to date.
  const failed = (failure?: FailedRequest): void => afterCopy(() => end(opts.failed ?? (() => tell(failure))));
  ask({
    to: 'main',
    target: 'custom_modules/Modules/Get',
    fields: { module: moduleId, ...(viewId && { viewId }), getAllModulesOfProject: 1 },
    retries: 3,
    offline: { method: kesto_get_offline_capability('cache') },
    failed,
    answered(reply) {
      if (reply?.pdo_error) failed();
      else if (isRaised(reply?.insufficient_perms) || isRaised(reply?.auth_required)) {
        forget(moduleId);
        const retry = (): void => void getModuleData(moduleId, viewId, loaded, opts);
        end(opts.failed ?? (() => refuse(reply, opts.errorContainer, retry)));
      } else {
        take(reply ?? {});
        end(deliver);
      }
    },
  });
}

function readCopy(): void {
  engine.forageInitiated = true;
  readingCopy = new Promise((read) =>
    forage.get(engine.savingForageId, (stored) => {
      const { loaded_modules, sys } = parseJson(stored);
      if (sys && !hasVariables) engine.system_variables = sys;
      for (const [id, module] of Object.entries(loaded_modules ?? {}))
        if (!answered.has(id) && !own(engine.loaded_modules, id)) {
          unchecked.add(id);
          keepModule(id, module);
        }
      readingCopy = undefined;
      read();
    }),
  );
}

function afterCopy(work: () => void): void {
  if (readingCopy) readingCopy.then(work);
  else work();
}

function forget(moduleId: Id): void {
  answered.add(String(moduleId));
  delete engine.loaded_modules[moduleId];
  afterCopy(save_loaded_modules);
}

function refuse(reply: { insufficient_perms?: unknown }, container: JQuery | Unset, retry: () => void): void {
  closeWaitModals();
  if (isRaised(reply.insufficient_perms)) {
    showError(container, 'MSP-VCM', label('module_not_permitted'));
    return;
  }
  const again = (): void => {
    // A view that waits in a dialog must keep it.
    const host = container ? container.closest('.vrelModal') : $();
    if (host.length) modal.close(openDialogs().slice(openDialogs().index(host) + 1), true);
    else modal.closeAll();
    retry();
  };
  if (isOn(engine.no_errors)) {
    accountHook(['loggedInRetryGetModule', again]);
    showError(container, 'MU-VCM');
    return;
  }
  askForAccount(['loggedInRetryGetModule', again], () => {
    loader.start();
    location.reload();
  });
}

function take({ result, sys, joining_form_types }: Record<string, any>): void {
  if (sys) engine.system_variables = sys;
  if (joining_form_types) engine.joining_form_types = joining_form_types;
  hasVariables ||= !!sys;
  for (const [id, module] of Object.entries(result ?? {})) {
    answered.add(id);
    keepModule(id, module);
  }
  engine.forageInitiated = true;
  afterCopy(save_loaded_modules);
}

/** Takes a module, or its JSON text, into memory, and its classes onto the page. */
export function keepModule(moduleId: Id, given: unknown): void {
  if (!isSafeName(String(moduleId))) return;
  const module: ModuleRecord = parseJson(given);
  module.cols ||= {};
  module.views ||= {};
  engine.loaded_modules[moduleId] = module;
  if (!module.classes) return;
  const rules = Object.entries(module.classes).map(([name, style]) => {
    const declarations = Object.entries(style?.css ?? {}).map(([property, value]) => `${property}:${value}`);
    return `.${name} { ${declarations.join(';')} }`;
  });
  css.new(rules.join(' '), `module-classes-${moduleId}`);
}

export function save_loaded_modules(): void {
  const { savingForageId, loaded_modules, system_variables } = engine;
  forage.set(savingForageId, JSON.stringify({ loaded_modules, sys: system_variables }));
}
