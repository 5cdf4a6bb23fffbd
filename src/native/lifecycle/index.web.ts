import type { AppState, Lifecycle } from './types';

const current = (): AppState => (document.visibilityState === 'hidden' ? 'background' : 'active');

export const lifecycle = {
  current,
  subscribe(listener) {
    const tell = () => listener(current());
    document.addEventListener('visibilitychange', tell);
    return () => document.removeEventListener('visibilitychange', tell);
  },
} satisfies Lifecycle;
