import { randomUUID } from 'node:crypto';

import type { Data } from '../../data';
import { pushRegistrations, type Push, type PushRegistration, type SentPush } from './records';

// Where a phone has its push service, a browser has a line to the service from each tab.

interface Line {
  isVisible: boolean;
  send(push: SentPush): void;
}

const MOST_WAITING = 8;
/** As long as a reload or a tunnel takes. Whoever opens the app later sees what is new there, not a pile of notifications. */
const LONGEST_WAIT_MS = 60_000;

/** By the installation's token; the tab that spoke last is the last one. */
const lines = new WeakMap<Data, Map<string, Line[]>>();

function linesOf(data: Data): Map<string, Line[]> {
  const known = lines.get(data) ?? new Map<string, Line[]>();
  lines.set(data, known);
  return known;
}

/** A line gets nothing before it has said for the first time whether somebody sees its tab. */
export function openLine(data: Data, token: string, send: Line['send']) {
  const all = linesOf(data);
  const line: Line = { send, isVisible: false };
  const others = () => (all.get(token) ?? []).filter((one) => one !== line);
  return {
    speak(isVisible: boolean): void {
      line.isVisible = isVisible;
      all.set(token, [...others(), line]);
      for (const registration of data.table(pushRegistrations).having('token', token)) {
        sendWaiting(data, registration, line);
      }
    },
    end(): void {
      if (others().length > 0) all.set(token, others());
      else all.delete(token);
    },
  };
}

function sendWaiting(data: Data, { id, waiting }: Readonly<PushRegistration>, line: Line): void {
  if (waiting.length === 0) return;
  data.table(pushRegistrations).update(id, { waiting: [] });
  for (const { push, since } of waiting) if (Date.now() - since < LONGEST_WAIT_MS) line.send(push);
}

/** To one tab only: one that somebody sees, else the one that spoke last. */
export function deliver(data: Data, { id, token, waiting }: Readonly<PushRegistration>, content: Push): void {
  const push = { messageId: randomUUID(), ...content };
  const open = linesOf(data).get(token) ?? [];
  const line = open.findLast(({ isVisible }) => isVisible) ?? open.at(-1);
  if (line) return line.send(push);
  const latest = [...waiting, { push, since: Date.now() }].slice(-MOST_WAITING);
  data.table(pushRegistrations).update(id, { waiting: latest });
}
