import { create, type StateCreator, type StoreApi, type UseBoundStore } from 'zustand';

/** A store that keeps its state when the viewer changes. `reason` says why nobody's account data stays in it. */
export function createDeviceStore<Store extends object>(
  reason: string,
  initialize: StateCreator<Store>,
): UseBoundStore<StoreApi<Store>> {
  if (!reason) throw new Error('A store that outlives its viewer needs a reason.');
  return create<Store>()(initialize);
}
