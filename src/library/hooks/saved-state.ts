import { isOn } from '../../pure/flag';
import { parseJson } from '../../pure/json';
import { isUnset, type Unset } from '../../pure/nothing';
import { now } from '../../pure/now';
import { guarded } from '../../pure/run-all';
import { sameId } from '../../pure/same-id';
import { vue } from '../content/view/vue';
import { active } from '../core/active';
import { appflow } from '../core/appflow';
import { isGroupAppAndActive, isVisitor } from '../core/running-app';
import { storage } from '../core/storage';
import { presentTrip } from '../core/trip';
import { firebase } from '../identity/firebase';
import { basketKey, putBack } from '../ordering/basket/store';

type State = Record<string, any>;
type OnState = (state: State, deleteState: () => void) => void;

const MAIN_STORE = 1;

/** How long a restore waits for the customer and for the store before it goes on without them. */
const PATIENCE = 30_000;

const keyOf = (key: string): string => `KestoSaveState.${key}`;

/** Lets a plug-in send the customer to another app, such as a payment app, and pick up the thread afterwards. */
export const savedState = {
  /** Adds the basket, the store and the time to the plug-in's own record. */
  kesto_save_state(key: string, state: State | string = {}): void {
    if (typeof state === 'string') storage.set(keyOf(key), state);
    else {
      Object.assign(state, {
        basket,
        basket_app: active.hotel(),
        basket_key: basketKey,
        basket_time: Date.now(),
        created_date: now(),
        store: loc.cms_stores_id ?? MAIN_STORE,
      });
      storage.set(keyOf(key), JSON.stringify(state));
    }
  },

  /**
   * Hands over the saved state, once in a page. On request the store and the basket are put back first. The state stays
   * on the device until somebody deletes it.
   */
  kesto_catch_state(
    key: string,
    autoRestore: unknown,
    expireSeconds: number | Unset,
    onExpired: OnState,
    onStateFound: OnState,
    onStateLoadStart?: () => void,
  ): void {
    const text = storage.get(keyOf(key));
    const page = window as Record<string, any>;
    if (!text || page[`KestoCatchState${key}Loaded`]) return;
    page[`KestoCatchState${key}Loaded`] = true;
    if (onStateLoadStart) vrel.try(onStateLoadStart);

    const state = parseJson(text);
    const deleteState = (): void => savedState.kesto_delete_state(key);
    globalThis.$NoSlides = true;
    if (!isUnset(expireSeconds) && now() - state.created_date >= expireSeconds) {
      onExpired(state, deleteState);
      return;
    }
    const found = (): void => {
      vrel.try(redrawHeader);
      onStateFound(state, deleteState);
    };
    if (isOn(autoRestore)) restore(state, found);
    else found();
  },

  kesto_check_state(key: string): boolean {
    return storage.get(keyOf(key)) !== '';
  },
  kesto_delete_state(key: string): void {
    storage.delete(keyOf(key));
  },
};

function redrawHeader(): void {
  Object.values(vue.instances.headers)[0].v.$forceUpdate();
}

function restore(state: State, done: () => void): void {
  const deadline = Date.now() + PATIENCE;
  /** Looks twice a second. When time is up, the state is handed over as it is, unless somebody holds it back. */
  const waitFor = (condition: () => boolean, next: () => void, isHeldBack = (): boolean => false): void => {
    const timer = setInterval(() => {
      const isMet = condition();
      if (!isMet && (Date.now() < deadline || isHeldBack())) return;
      clearInterval(timer);
      if (isMet) next();
      else done();
    }, 500);
  };

  const hasOtherStore = !isUnset(state.store) && !sameId(state.store, MAIN_STORE);
  const isInStore = (): boolean => sameId(loc.cms_stores_id, state.store);
  const goToStore = (): void => {
    if (!hasOtherStore) {
      restoreBasket(state, done);
      return;
    }
    guarded(() => kesto_call_function('stores', 'loadStore', { store: state.store }));
    waitFor(isInStore, () => restoreBasket(state, done));
  };

  const isAtMember = (): boolean => !state.basket_app || state.basket_key === basketKey;
  /** A group starts with its list, where nothing tells whoever has paid at a member that their order waits there. */
  const goToMember = (): void => {
    if (!isGroupAppAndActive()) {
      goToStore();
      return;
    }
    vrel.whitelabel.loadSubApp(state.basket_app);
    // What lies in the basket of another member, which the guest may open meanwhile, must not go out on this payment.
    waitFor(isAtMember, goToStore, isVisitor);
  };

  waitFor(
    () => !!firebase.auth.user,
    () => {
      if (isAtMember()) goToStore();
      else waitFor(() => appflow.flags.whitelabel !== false && !presentTrip(), goToMember);
    },
  );
}

/** The app fills its own basket while it starts, so the saved one has to come after that. */
function restoreBasket({ basket: saved, basket_key: key = basketKey, basket_time }: State, done: () => void): void {
  let emptyTests = 0;
  loader.start();
  const timer = setInterval(() => {
    if (!Object.keys(basket).length && emptyTests++ < 3) return;
    clearInterval(timer);
    loader.stop();
    putBack(key, saved ?? {}, basket_time);
    done();
  }, 1000);
}
