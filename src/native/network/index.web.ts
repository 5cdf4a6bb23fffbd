import type { NetworkMonitor, NetworkState } from './types';

// A browser knows whether it has a network, but not whether the internet can be reached through it.
const current = (): NetworkState => ({ isConnected: navigator.onLine });

export const network = {
  get: async () => current(),
  subscribe(listener) {
    const tell = () => listener(current());
    window.addEventListener('online', tell);
    window.addEventListener('offline', tell);
    return () => {
      window.removeEventListener('online', tell);
      window.removeEventListener('offline', tell);
    };
  },
} satisfies NetworkMonitor;
