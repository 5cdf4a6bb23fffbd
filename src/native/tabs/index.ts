import type { Tabs } from './types';

// The app has one window on a phone: nobody to tell, and nobody who could lead in its place.
export const tabs = {
  tell(topic: string, message: unknown) {},
  listen(topic: string, listener: (message: unknown) => void) {
    return () => {};
  },
  takeLead(role: string, lead: () => void, rest?: () => void) {
    let waiting = true;
    queueMicrotask(() => {
      if (waiting) lead();
    });
    return () => {
      waiting = false;
    };
  },
} satisfies Tabs;
