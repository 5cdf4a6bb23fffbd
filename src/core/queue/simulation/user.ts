import type { ViewerScope } from '../../session/viewer';
import { kindOf, type App } from './app';
import type { Device } from './device';
import { isRefused, type Server } from './server';
import type { Time } from './time';

/** What the server must have in the end. */
interface Wish {
  viewer: ViewerScope;
  target: string;
  /** The number of the latest action. */
  number: number;
  value: unknown;
  /** What may come back when the app ends before the latest action is safe. */
  former: unknown[];
  /** The app has ended at such a moment. */
  isUncertain: boolean;
  /** Where the latest action was made, until the app has said that it is safe. */
  unsafeIn?: App;
  /** Two tabs have asked for different things within moments. When the leading tab closes then, either may win. */
  isContested: boolean;
  entryId?: string;
  /** Then it doesn't matter whether it reaches the server before it is cancelled. */
  isUnwanted?: boolean;
}

/** Somebody who uses the app, and remembers what they did there. */
export function createUser({ time, server, device }: { time: Time; server: Server; device: Device }) {
  const wishes = new Map<string, Wish>();
  let lastNumber = 0;
  let leadMovesUntil = 0;

  async function act(app: App, target: string, value: unknown, payload = {}, kind = kindOf(target)): Promise<void> {
    const viewer = app.viewer();
    const key = `${viewer} ${target}`;
    const before = wishes.get(key);
    const isContested = before?.unsafeIn !== undefined && (before.unsafeIn !== app || before.isContested);
    // A like that is lost still shows on its screen, and the next taps start from there.
    const startsUncertain = before?.isUncertain === true && kindOf(target) === 'like';
    const former = before ? [before.value, ...before.former] : [server.valueOf(viewer, target)];
    const wish: Wish = {
      viewer,
      target,
      number: ++lastNumber,
      value,
      former,
      isUncertain: startsUncertain || (isContested && time.clock.now() < leadMovesUntil),
      unsafeIn: app,
      isContested,
    };
    wishes.set(key, wish);
    time.log(`  action ${wish.number}: ${target} shall be ${value}`);
    const { entryId } = await app.outbox.enqueue(kind, { ...payload, number: wish.number, target, value });
    wish.unsafeIn = undefined;
    wish.entryId = entryId;
  }

  return {
    like(app: App, target: string): void {
      const baseline = app.isShownLiked(target);
      app.showLiked(target, !baseline);
      void act(app, target, !baseline, { desired: !baseline, baseline });
    },
    write: (app: App, target: string): void => void act(app, target, `text ${lastNumber + 1}`),
    /** Of the same thing, but sent beside everything else. */
    photograph: (app: App, target: string): void => void act(app, target, `photo ${lastNumber + 1}`, {}, 'photo'),
    post: (app: App): void => void act(app, `post ${lastNumber + 1}`, 'posted'),

    /** Deletes a post that has yet to be sent. */
    async unpost(app: App): Promise<void> {
      const waiting = app.state().entries.filter(({ kind }) => kind === 'post');
      const wish = [...wishes.values()].find(({ entryId }) => waiting.some(({ id }) => id === entryId));
      if (!wish?.entryId || wish.unsafeIn) return;
      wish.unsafeIn = app;
      wish.isUnwanted = true;
      const isCancelled = await app.outbox.cancel(wish.entryId);
      wish.unsafeIn = undefined;
      time.log(`  action ${wish.number} is ${isCancelled ? 'cancelled' : 'on its way'}`);
      if (isCancelled && !wish.isUncertain) server.cancelled.add(wish.number);
    },

    /** Without a warning it ends in the middle of its work, as when the system needs the memory. */
    close(app: App, isWarned: boolean): void {
      if (isWarned) app.outbox.followClosing(true);
      app.close();
      leadMovesUntil = time.clock.now() + 10;
      for (const wish of wishes.values()) {
        const isDecided = isWarned || !wish.unsafeIn || (wish.unsafeIn !== app && !wish.isContested);
        if (isDecided && device.hasStoredAll(wish.viewer)) continue;
        wish.isUncertain = true;
        server.cancelled.delete(wish.number);
      }
    },

    /** What open tabs have been asked to keep, and have not said anything about. */
    unansweredIn: (apps: readonly App[]): number =>
      [...wishes.values()].filter(({ unsafeIn }) => unsafeIn && apps.includes(unsafeIn)).length,
    viewers: () => new Set([...wishes.values()].map(({ viewer }) => viewer)),
    /** What the server lacks, or has though it should not. */
    complaints: (): string[] =>
      [...wishes.values()]
        .filter(({ viewer, target, value, former, isUncertain, isUnwanted, number }) => {
          const found = server.valueOf(viewer, target);
          const isFine = found === value || (isUncertain && former.includes(found));
          const isLeftOut = isUnwanted || isRefused({ number, target }) || server.unclear.has(`${viewer} ${target}`);
          return !isFine && !isLeftOut;
        })
        .map(
          ({ viewer, target, value, number }) =>
            `${viewer} ${target}: ${server.valueOf(viewer, target)} instead of ${value} (action ${number})`,
        ),
  };
}
