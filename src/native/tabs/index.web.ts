import type { Tabs } from './types';

interface Told {
  topic: string;
  message: unknown;
}

let channel: BroadcastChannel | undefined;
const openChannel = () => (channel ??= new BroadcastChannel('kavel-tabs'));

export const tabs = {
  tell(topic: string, message: unknown) {
    openChannel().postMessage({ topic, message } satisfies Told);
  },
  listen(topic: string, listener: (message: unknown) => void) {
    const hear = (event: MessageEvent<Told>) => {
      if (event.data.topic === topic) listener(event.data.message);
    };
    const heard = openChannel();
    heard.addEventListener('message', hear);
    return () => heard.removeEventListener('message', hear);
  },
  takeLead(role: string, lead: () => void, rest?: () => void) {
    let handOn: () => void;
    const wait = () => {
      const waiting = new AbortController();
      handOn = () => waiting.abort();
      navigator.locks
        .request(`kavel-lead:${role}`, { signal: waiting.signal }, () => {
          lead();
          // The lock is held until the lead is handed on or the tab closes.
          return new Promise<void>((resolve) => (handOn = resolve));
        })
        .catch((reason: Error) => {
          if (reason.name !== 'AbortError') console.error(`This tab can't lead ${role}`, reason);
        });
    };
    wait();
    if (!rest) return () => handOn();

    const following = new AbortController();
    const sleep = () => {
      rest();
      handOn();
    };
    document.addEventListener('freeze', sleep, following);
    document.addEventListener('resume', wait, following);
    return () => {
      following.abort();
      handOn();
    };
  },
} satisfies Tabs;
