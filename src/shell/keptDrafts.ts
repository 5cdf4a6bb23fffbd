import { onAuthFailure, wasSessionRefused } from '@/core/session/authFailure';
import { untilChecked } from '@/core/session/untilChecked';
import { getActiveViewerScope, registerAccountReset, type ViewerScope } from '@/core/session/viewer';
import { keyValue } from '@/native/keyValue';
import { lifecycle } from '@/native/lifecycle';
import { tabs } from '@/native/tabs';

/** What somebody has begun to write, by what it is about. */
export type Drafts<Draft> = Readonly<Record<string, Draft>>;

interface Kept<Draft> {
  viewer: ViewerScope;
  drafts: Drafts<Draft>;
}

/** Often enough that a crash costs no more than a word. */
const PAUSE_MS = 500;

/** What a tab tells the others of one draft; null when it is gone. */
interface Change<Draft> {
  viewer: ViewerScope;
  subject: string;
  draft: Draft | null;
}

const readKept = async <Draft>(name: string) =>
  JSON.parse((await keyValue.getItem(name)) ?? 'null') as Kept<Draft> | null;

const OWNER_EXPECTED = 'drafts.ownerExpected';

/** Since the last sign-in. The sign-in page may show, and forget of it, before the session has ended. */
let wasRefused = false;
onAuthFailure(() => {
  wasRefused = true;
  // The page may go before anything slower is written.
  keyValue.setItemAtOnce(OWNER_EXPECTED, 'true');
});

/**
 * A session has ended by itself, and nobody has signed in since. The device notes it: the sign-in page forgets of the
 * refusal, and may be loaded again before the caches are empty.
 */
async function isOwnerExpected(): Promise<boolean> {
  if (await keyValue.getItem(OWNER_EXPECTED)) return true;
  if (!wasRefused && !(await wasSessionRefused())) return false;
  await keyValue.setItem(OWNER_EXPECTED, 'true');
  return true;
}

const ownerInside = async (name: string): Promise<ViewerScope | undefined> =>
  (await readKept(name).catch(() => null))?.viewer;

/**
 * For the end of a session: removes what lies under these names. What it has left may be cleared away late: the next
 * person's own drafts then stay. So do those of a session that ended by itself, until somebody else signs in. Gives
 * whether there was anything to clear away.
 */
export async function forgetKept(
  findNames: () => Promise<readonly string[]>,
  ownerOf: (name: string) => Promise<ViewerScope | undefined> = ownerInside,
): Promise<boolean> {
  // Asked first: the sign-in page is about to open.
  const expectation = isOwnerExpected().catch(() => false);
  const names = await findNames();
  const owners = await Promise.all(names.map(ownerOf));
  const isExpected = await expectation;
  const viewer = getActiveViewerScope();
  if (isExpected && viewer === 'anonymous') return false;
  if (viewer !== 'anonymous') wasRefused = false;
  if (isExpected) await keyValue.removeItem(OWNER_EXPECTED);
  const left = names.filter((_, index) => owners[index] !== viewer);
  await keyValue.removeItems(left);
  return left.length > 0;
}

/** Keeps drafts on the device under `name`, as JSON can hold them. Hand `forget` to `registerViewerCache` at the start. */
export function createKeptDrafts<Draft>(name: string) {
  const topic = `drafts:${name}`;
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

    /**
     * Each tab keeps all that it knows, over what another one has kept. So they have to know the same: `hear` gets what
     * changes in another tab, and null for what is gone.
     */
    follow(hear: (subject: string, draft: Draft | null) => void): void {
      tabs.listen(topic, (message) => {
        const { viewer, subject, draft } = message as Change<Draft>;
        if (viewer === getActiveViewerScope()) hear(subject, draft);
      });
    },

    /** `subject` is what has changed. */
    keep(drafts: Drafts<Draft>, subject: string): void {
      if (!isFollowing) {
        lifecycle.subscribe((state) => state !== 'active' && write());
        // A session may end by itself right after the last word, and its owner comes back.
        registerAccountReset(write);
      }
      isFollowing = true;
      const viewer = getActiveViewerScope();
      waiting = { viewer, drafts };
      tabs.tell(topic, { viewer, subject, draft: drafts[subject] ?? null } satisfies Change<Draft>);
      // One that was sent must not come back.
      if (!(subject in drafts)) write();
      else timer ??= setTimeout(write, PAUSE_MS);
    },

    forget: () => forgetKept(async () => [name]),
  };
}
