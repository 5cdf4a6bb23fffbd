/*
 * Joins the real outbox to a simulated clock, device and server, so that a tab can be opened, put
 * to sleep, woken and closed at will. Timers, tab messages and the results of storage and requests
 * pass through one gate: it runs them while the tab is awake, collects them while it sleeps and
 * drops them once it is closed. The handlers send to the server and write its answers to a map of
 * what the screens show. `wake` belongs after `sleep`: it replays what was collected and queues
 * for the lead again.
 */
import type { ViewerScope } from '../../session/viewer';
import { createOutbox } from '../outbox';
import type { OutboxHandler, OutboxStrategy } from '../records';
import { SEND_LIMIT_MS } from '../sender';
import type { OutboxState } from '../state';
import type { Device } from './device';
import type { Action, Server } from './server';
import type { Time } from './time';

const STRATEGIES: Record<string, OutboxStrategy> = {
  like: 'toggle',
  water: 'replace',
  photo: 'replace',
  post: 'append',
};
/** "like 1" is one of the things that can be liked. */
export const kindOf = (target: string): string => target.split(' ')[0]!;

/** One tab, from its opening to its end. */
export function openApp({ time, device, server }: { time: Time; device: Device; server: Server }) {
  const app = {};
  let isOpen = true;
  /** What would have happened in it since it fell asleep. */
  let missed: (() => void)[] | undefined;
  const naps = { count: 0 };
  const whenAwake = (task: () => void): void => {
    if (missed) missed.push(task);
    else if (isOpen) task();
  };
  let viewer = server.session;
  // Counts changes of viewer. Comparing names would miss a switch from user:1 to user:2 and back,
  // while the counter has then moved by 2 and a send from before is no longer current.
  let session = 0;
  let state: OutboxState = { entries: [], viewer, flushing: false, isKept: true };
  /** What the screens show of likes. */
  const shown = new Map<string, unknown>();

  /** Nothing reaches a tab that has been closed. */
  const whileOpen = <Result>(work: Promise<Result>): Promise<Result> =>
    new Promise((resolve, reject) => {
      work.then(
        (result) => whenAwake(() => resolve(result)),
        (error) => whenAwake(() => reject(error)),
      );
    });

  const storage = device.storageFor(() => isOpen);
  const handlerOf = (kind: string): OutboxHandler<Action> => ({
    strategy: STRATEGIES[kind],
    keepsRefused: kind === 'post',
    dedupeKey: ({ target }) => (kind === 'post' ? null : target),
    carriesFiles: kind === 'photo',
    async send(action) {
      const began = time.clock.now();
      const before = naps.count;
      const result = await whileOpen(server.send(viewer, action));
      // Only an answer within the limit is noted: for words, one that took exactly 120_000 ms is
      // already too late.
      const limit = SEND_LIMIT_MS[kind === 'photo' ? 'files' : 'words'];
      // Another tab may have sent it since this one fell asleep.
      if (time.clock.now() - began < limit && before === naps.count) server.noteAnswer(action.number);
      return result;
    },
    reconcile: ({ target }, result) => void shown.set(target, result),
    // Without a baseline this stores undefined, and `isShownLiked` then falls back to the server's
    // value.
    onGiveUp: (action) => void shown.set(action.target, (action as { baseline?: unknown }).baseline),
  });

  const outbox = createOutbox({
    clock: {
      now: time.clock.now,
      // Cancelling needs the flag as well as the clock: once a timer has fired during sleep, its
      // task sits in `missed`, where the clock can't reach it.
      after(ms, task) {
        let isCancelled = false;
        const cancel = time.clock.after(ms, () => whenAwake(() => !isCancelled && task()));
        return () => {
          isCancelled = true;
          cancel();
        };
      },
    },
    storage: {
      load: (owner) => whileOpen(storage.load(owner)),
      save: (owner, change) => whileOpen(storage.save(owner, change)),
    },
    aside: {
      readAll: () => whileOpen(time.wait(1).then(() => ({ ...device.aside }))),
      write: device.putAside,
    },
    tabs: device.tabsFor(app, whenAwake),
    newId: device.newId,
    activeViewer: () => viewer,
    rememberViewer() {
      const remembered = session;
      return () => remembered === session;
    },
    isOnline: () => device.isOnline,
    handlerOf: (kind) => handlerOf(kind) as OutboxHandler,
    show(next) {
      state = next;
    },
    onLateRead() {},
    onAsked() {},
    onTaken() {},
    onDone() {},
  });
  outbox.start();
  void outbox.open();

  return {
    outbox,
    viewer: () => viewer,
    state: () => state,
    isShownLiked: (target: string) => shown.get(target) ?? server.valueOf(viewer, target),
    showLiked: (target: string, isLiked: boolean) => void shown.set(target, isLiked),
    /** As the session does it, also when it only confirms the viewer. */
    async follow(next: ViewerScope): Promise<void> {
      // Confirming the same viewer leaves the counter alone, so sends under way stay current.
      if (next !== viewer) {
        session += 1;
        shown.clear();
        state = { entries: [], viewer: next, flushing: false, isKept: true };
      }
      viewer = next;
      await outbox.open();
      void outbox.resume();
    },
    /** As a phone's browser does it with a tab that was out of sight for some minutes. */
    sleep() {
      outbox.followClosing(true);
      device.rest(app);
      naps.count += 1;
      missed = [];
    },
    wake() {
      // `missed` is cleared first, or the gate would go on collecting. Each late task goes through
      // the clock and asks again whether the tab is open, as it may be closed before its turn.
      const late = missed ?? [];
      missed = undefined;
      device.waitForLead(app);
      for (const task of late) time.clock.after(0, () => isOpen && task());
      outbox.followClosing(false);
      void outbox.resume();
    },
    close() {
      isOpen = false;
      server.endedApps += 1;
      device.forget(app);
    },
  };
}
export type App = ReturnType<typeof openApp>;
