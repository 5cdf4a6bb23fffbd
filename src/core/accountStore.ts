import { create, type StoreApi, type UseBoundStore } from 'zustand';

import { registerAccountReset, rememberViewer } from './session/viewer';

/** What an account store's actions work with. It belongs to the viewer for whom the actions were made. */
export interface AccountStoreAccess<Store> {
  /** The store as it is; after a change of viewer, as the former viewer left it. */
  get(): Store;
  /** Does nothing after a change of viewer. */
  set(change: Partial<Store> | ((store: Store) => Partial<Store>)): void;
  /** Ask it before a second request or any other step that must not happen in another viewer's name. */
  isCurrent(): boolean;
}

type AnyAction = (...args: never[]) => unknown;

/**
 * A store for data that belongs to the signed-in account. At a change of viewer its state goes back to `initial`,
 * and `makeActions` runs again: what it keeps in variables (a running load, a timer) starts afresh as well, while
 * actions that still run for the former viewer can no longer change anything.
 */
export function createAccountStore<State extends object, Actions extends object>(
  initial: State,
  makeActions: (access: AccountStoreAccess<State & Actions>) => Actions,
): UseBoundStore<StoreApi<State & Actions>> {
  type Store = State & Actions;
  let leave: () => void;
  let actions: Actions;

  const start = () => {
    const isCurrent = rememberViewer();
    let left: Store | undefined;
    leave = () => {
      left = store.getState();
    };
    actions = makeActions({
      isCurrent,
      get: () => left ?? store.getState(),
      set: (change) => {
        if (isCurrent()) store.setState(change);
      },
    });
  };
  // Screens keep the functions they took from the store, so these stay the same and pass on to the viewer's own.
  const passOn = () =>
    Object.fromEntries(
      Object.keys(actions).map((name) => [
        name,
        (...args: never[]) => (actions[name as keyof Actions] as AnyAction)(...args),
      ]),
    ) as Actions;

  const store = create<Store>()(() => {
    start();
    return { ...initial, ...passOn() };
  });
  registerAccountReset(() => {
    leave();
    start();
    store.setState(store.getInitialState(), true);
  });
  return store;
}

/**
 * A store of one screen, which makes it when it opens and forgets it when it closes. What still runs then may go on with
 * it, but changes nothing any more once the viewer has changed.
 */
export function createScreenStore<State extends object, Actions extends object>(
  initial: State,
  makeActions: (access: AccountStoreAccess<State & Actions>) => Actions,
): UseBoundStore<StoreApi<State & Actions>> {
  const isCurrent = rememberViewer();
  return create<State & Actions>()((set, get) => ({
    ...initial,
    ...makeActions({
      get,
      isCurrent,
      set: (change) => {
        if (isCurrent()) set(change);
      },
    }),
  }));
}
