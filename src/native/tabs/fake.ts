// Takes the facility's place in all unit tests.
import type { Tabs } from './types';

const listeners = new Set<{ topic: string; listener(message: unknown): void }>();
/** Who asked for a role, in order. The first one leads. */
const queues = new Map<string, { lead(): void }[]>();

function takeLead(role: string, lead: () => void) {
  const queue = queues.get(role) ?? [];
  queues.set(role, queue);
  const letFirstLead = () => {
    const [first] = queue;
    queueMicrotask(() => {
      if (first && first === queue[0]) first.lead();
    });
  };
  const entry = { lead };
  if (queue.push(entry) === 1) letFirstLead();
  return () => {
    const place = queue.indexOf(entry);
    if (place >= 0) queue.splice(place, 1);
    if (place === 0) letFirstLead();
  };
}

/** A second tab of the app: what it hears, says and leads. */
export const otherTab = {
  heard: [] as { topic: string; message: unknown }[],
  tell(topic: string, message: unknown) {
    for (const heard of [...listeners]) if (heard.topic === topic) heard.listener(message);
  },
  /** Gives a function that hands the lead on, as closing the tab does. */
  takeLead: (role: string) => takeLead(role, () => {}),
};

export const tabs = {
  tell(topic: string, message: unknown) {
    otherTab.heard.push({ topic, message });
  },
  listen(topic: string, listener: (message: unknown) => void) {
    const entry = { topic, listener };
    listeners.add(entry);
    return () => void listeners.delete(entry);
  },
  takeLead,
} satisfies Tabs;
