/*
 * Passes network questions and subscriptions straight to the NetInfo library.
 */
import { addEventListener, fetch } from '@react-native-community/netinfo';

import type { NetworkMonitor } from './types';

export const network = {
  get: () => fetch(),
  subscribe: (listener) => addEventListener(listener),
} satisfies NetworkMonitor;
