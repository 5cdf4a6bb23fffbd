import { AppState as PhoneAppState, type AppStateStatus } from 'react-native';

import type { AppState, Lifecycle } from './types';

// At the very start the phone may not know yet; an app that runs its own start is in front.
const toAppState = (status: AppStateStatus | null): AppState =>
  status === 'background' || status === 'inactive' ? status : 'active';

export const lifecycle = {
  current: () => toAppState(PhoneAppState.currentState),
  subscribe(listener) {
    const subscription = PhoneAppState.addEventListener('change', (status) => listener(toAppState(status)));
    return () => subscription.remove();
  },
} satisfies Lifecycle;
