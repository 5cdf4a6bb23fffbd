import { createAccountStore } from '@/core/accountStore';

import { findKeptRun, KEPT_KINDS, type KeptKind } from './keptRun';

interface UnsavedRunsState {
  /** Where the viewer's runs that this device keeps were tracked. */
  kinds: readonly KeptKind[];
}

interface UnsavedRunsActions {
  look(): Promise<void>;
}

/** Runs that were interrupted, or could not be saved: their own screens find them only once somebody opens these. */
export const useUnsavedRunsStore = createAccountStore<UnsavedRunsState, UnsavedRunsActions>(
  { kinds: [] },
  ({ set }) => ({
    async look() {
      const found = await Promise.all(KEPT_KINDS.map((kind) => findKeptRun(kind)));
      set({ kinds: KEPT_KINDS.filter((_, index) => found[index]) });
    },
  }),
);
