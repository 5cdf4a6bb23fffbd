import { untilChecked } from '@/core/session/untilChecked';
import { getActiveViewerScope, type ViewerScope } from '@/core/session/viewer';
import { keyValue } from '@/native/keyValue';
import { lifecycle } from '@/native/lifecycle';

/** What somebody has begun to write, by what it is about. */
export type Drafts<Draft> = Readonly<Record<string, Draft>>;

interface Kept<Draft> {
  viewer: ViewerScope;
  drafts: Drafts<Draft>;
}

/** Often enough that a crash costs no more than a word. */
const PAUSE_MS = 500;

/** Keeps drafts on the device under `name`, as JSON can hold them. Hand `forget` to `registerViewerCache` at the start. */
export function createKeptDrafts<Draft>(name: string) {
  let waiting: Kept<Draft> | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isFollowing = false;

  const readAll = async () => JSON.parse((await keyValue.getItem(name)) ?? 'null') as Kept<Draft> | null;

  const write = () => {
    clearTimeout(timer);
    timer = undefined;
    const isOwn = waiting?.viewer === getActiveViewerScope();
    const text = JSON.stringify(waiting);
    waiting = undefined;
    if (!isOwn) return;
    // The page may be about to go.
    keyValue.setItemAtOnce(name, text);
    // Other tabs, and a later visit of this one, read only this.
    keyValue.setItem(name, text).catch(() => {});
  };

  return {
    /** Those of the viewer. Never rejects. */
    async read(): Promise<Drafts<Draft>> {
      try {
        await untilChecked();
        const kept = await readAll();
        if (kept?.viewer === getActiveViewerScope()) return kept.drafts;
      } catch (error) {
        console.warn('What was being written could not be read', error);
      }
      return {};
    },

    /** `atOnce` when one was sent, which must not come back. */
    keep(drafts: Drafts<Draft>, atOnce: boolean): void {
      if (!isFollowing) lifecycle.subscribe((state) => state !== 'active' && write());
      isFollowing = true;
      waiting = { viewer: getActiveViewerScope(), drafts };
      if (atOnce) write();
      else timer ??= setTimeout(write, PAUSE_MS);
    },

    /**
     * For the end of a session. What it has left may be cleared away late: the next person's own drafts then stay. Gives
     * whether there was anything to clear away.
     */
    async forget(): Promise<boolean> {
      const kept = await readAll().catch(() => null);
      if (kept?.viewer === getActiveViewerScope()) return false;
      await keyValue.removeItem(name);
      return true;
    },
  };
}
