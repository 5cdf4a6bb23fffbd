/*
 * Plays the browser's part for all tabs of one device: stored rows, messages, ids and the lead.
 * Storage operations run one at a time along a promise chain, after a random delay, and follow
 * `device.storage`, which may change during a story. The times of failures and saves are kept for
 * each viewer, so that `hasStoredAll` can compare them. The tab at the head of `waitingForLead`
 * leads or is about to; when it rests or is forgotten, the next one is called.
 */
import type { Tabs } from '@/native/tabs/types';

import type { ViewerScope } from '../../session/viewer';
import type { OutboxEntry } from '../records';
import type { OutboxStorage } from '../viewerList';
import type { Random, Time } from './time';

/** The storage that all tabs of a device share, and the ways between them. */
export function createDevice(time: Time, random: Random) {
  const rows = new Map<string, { viewer: ViewerScope; text: string }>();
  const listeners: { tab: object; topic: string; listener(message: unknown): void }[] = [];
  let waitingForLead: { tab: object; lead(): void }[] = [];
  const roles = new Map<object, { lead(): void; rest?(): void }>();
  let lastOperation = Promise.resolve();
  const failedAt = new Map<ViewerScope, number>();
  const storedUntil = new Map<ViewerScope, number>();

  let lastId = 0;

  const device = {
    storage: 'works' as 'works' | 'fails' | 'hangs',
    isOnline: true,
    newId: () => `${++lastId}`,
    /** Everything that the queue has tried to store until now has been stored. */
    hasStoredAll: (viewer: ViewerScope): boolean => {
      // After a failure at 500, only a save that was asked for at 501 or later shows that the
      // device has caught up.
      const failed = failedAt.get(viewer);
      return failed === undefined || (storedUntil.get(viewer) ?? 0) > failed;
    },
    rows,

    aside: {} as Record<string, string>,

    putAside(page: string, text: string | null): void {
      if (text === null) delete device.aside[page];
      else device.aside[page] = text;
    },

    storageFor(isOpen: () => boolean): OutboxStorage {
      /** One after another, as a database does it. What a tab asked for just before it closed may be done or not. */
      const operate = <Result>(viewer: ViewerScope, work: () => Result): Promise<Result> =>
        new Promise((resolve, reject) => {
          const fail = (reason: string) => {
            failedAt.set(viewer, time.clock.now());
            reject(new Error(reason));
          };
          // A hanging operation never settles but stays out of the chain, so that later ones still
          // run once the storage works again.
          if (device.storage === 'hangs') return void failedAt.set(viewer, time.clock.now());
          lastOperation = lastOperation.then(async () => {
            await time.wait(random.between(0, 8));
            if (!isOpen() && random.chance(0.5)) return;
            // With `fails`, about 40 of 100 operations fail before the work, 40 after it is done,
            // and 20 succeed. The failure goes to the caller's promise, so the chain goes on.
            const isFailing = device.storage === 'fails' && random.chance(0.8);
            if (isFailing && random.chance(0.5)) return fail('The disk is full');
            const result = work();
            // A failure can also follow what was done.
            if (isFailing) fail('The engine stopped');
            else resolve(result);
          });
        });
      return {
        load: (viewer) =>
          operate(viewer, () =>
            [...rows.values()]
              .filter((row) => row.viewer === viewer)
              .map(({ text }) => JSON.parse(text) as OutboxEntry)
              .sort((a, b) => a.createdAt - b.createdAt),
          ),
        save(viewer, { put, remove }) {
          // The moment of asking, not of writing: a save that waited in the chain says nothing
          // about changes made after it was asked for.
          const began = time.clock.now();
          // The text is made now, so later changes to an entry don't slip in. `JSON.stringify`
          // leaves out an undefined `untried`, so a loaded action counts as tried and `coalesce`
          // keeps even a return to the start.
          const texts = put.map((entry) => [entry.id, JSON.stringify({ ...entry, untried: undefined })] as const);
          return operate(viewer, () => {
            for (const id of remove) rows.delete(id);
            for (const [id, text] of texts) rows.set(id, { viewer, text });
            storedUntil.set(viewer, began);
          });
        },
      };
    },

    /** `deliver` hands the tab a message, or holds it back while the tab sleeps. */
    tabsFor(tab: object, deliver = (hear: () => void) => hear()): Tabs {
      return {
        tell(topic, message) {
          const text = JSON.stringify(message);
          void time.wait(1).then(() => {
            for (const heard of [...listeners]) {
              if (heard.tab !== tab && heard.topic === topic) heard.listener(JSON.parse(text));
            }
          });
        },
        listen(topic, listener) {
          listeners.push({ tab, topic, listener: (message) => deliver(() => listener(message)) });
          return () => {};
        },
        takeLead(role, lead, rest) {
          roles.set(tab, { lead, rest });
          device.waitForLead(tab);
          return () => {};
        },
      };
    },

    waitForLead(tab: object): void {
      // Needs an earlier `takeLead` from this tab. Only a tab that is alone in the queue is called
      // from here; the others have to wait for `handOn`.
      waitingForLead.push({ tab, lead: roles.get(tab)!.lead });
      if (waitingForLead.length === 1) void time.wait(1).then(() => device.letFirstLead(tab));
    },

    /** The browser puts a tab to sleep. `waitForLead` goes with its waking. */
    rest(tab: object): void {
      roles.get(tab)?.rest?.();
      device.handOn(tab);
    },

    letFirstLead(tab: object): void {
      if (waitingForLead[0]?.tab === tab) waitingForLead[0].lead();
    },

    forget(tab: object): void {
      for (let index = listeners.length - 1; index >= 0; index--) {
        if (listeners[index]!.tab === tab) listeners.splice(index, 1);
      }
      device.handOn(tab);
    },

    handOn(tab: object): void {
      // Read before the queue is filtered: if a tab from further back leaves, the leader must not
      // be called a second time.
      const wasFirst = waitingForLead[0]?.tab === tab;
      waitingForLead = waitingForLead.filter((waiting) => waiting.tab !== tab);
      const next = waitingForLead[0]?.tab;
      if (wasFirst && next) void time.wait(2).then(() => device.letFirstLead(next));
    },
  };
  return device;
}
export type Device = ReturnType<typeof createDevice>;
