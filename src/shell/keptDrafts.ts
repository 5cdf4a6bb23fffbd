import { wasSessionRefused } from '@/core/session/authFailure';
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

const readKept = async <Draft>(name: string) =>
  JSON.parse((await keyValue.getItem(name)) ?? 'null') as Kept<Draft> | null;

/**
 * For the end of a session: removes what lies under these names. What it has left may be cleared away late: the next
 * person's own drafts then stay. So do those of a session that ended by itself, until somebody else signs in. Gives
 * whether there was anything to clear away.
 */
export async function forgetKept(findNames: () => Promise<readonly string[]>): Promise<boolean> {
  // Asked first: the sign-in page, which is about to open, forgets it.
  const refusal = wasSessionRefused();
  const names = await findNames();
  const kept = await Promise.all(names.map((name) => readKept(name).catch(() => null)));
  const wasRefused = await refusal;
  const viewer = getActiveViewerScope();
  if (wasRefused && viewer === 'anonymous') return false;
  const left = names.filter((_, index) => kept[index]?.viewer !== viewer);
  await keyValue.removeItems(left);
  return left.length > 0;
}

/** Keeps drafts on the device under `name`, as JSON can hold them. Hand `forget` to `registerViewerCache` at the start. */
export function createKeptDrafts<Draft>(name: string) {
  let waiting: Kept<Draft> | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isFollowing = false;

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
        const kept = await readKept<Draft>(name);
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

    forget: () => forgetKept(async () => [name]),
  };
}
