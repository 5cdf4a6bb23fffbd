import { keyValue } from '@/native/keyValue';

import { clearJsonCache } from '../cache/jsonCache';
import { viewerIdFromToken } from './accessToken';
import {
  getActiveViewerScope,
  resetInMemoryAccountState,
  scopeOfViewer,
  setActiveViewerScope,
  type ViewerScope,
} from './viewer';

const CACHES_VIEWER_KEY = '@trenix:cache-viewer:v1';

type EmptyCache = () => Promise<unknown>;
type FollowViewer = (scope: ViewerScope) => unknown;

const caches = new Set<EmptyCache>([clearJsonCache]);
const followers = new Set<FollowViewer>();

/** Whose data the device's caches hold. Asked for at once, since the start waits for it. */
let cachesViewer: Promise<string | null> = keyValue.getItem(CACHES_VIEWER_KEY).catch(() => null);
/** Whose device it was when the app started; null when that isn't known. For what earlier versions kept without a name. */
export const viewerAtStart = cachesViewer;
let isViewerKnown = false;
/** The emptying that the latest change of viewer began; undefined while this run has seen no change. */
let emptying: Promise<unknown> | undefined;

/**
 * Begins the emptying and doesn't wait: a cache that hangs or fails must keep nobody out. The viewer is remembered once
 * all is empty, so that the next start makes up for what failed.
 */
function beginEmptying(toEmpty: Iterable<EmptyCache>, former?: Promise<unknown>): void {
  const begun = Promise.all([
    former,
    keyValue.removeItem(CACHES_VIEWER_KEY),
    ...Array.from(toEmpty, async (empty) => empty()),
  ]);
  emptying = begun;
  begun
    .then(() => (emptying === begun ? keyValue.setItem(CACHES_VIEWER_KEY, getActiveViewerScope()) : undefined))
    .catch((error: unknown) => console.warn("The former viewer's caches could not be emptied", error));
}

function changeViewer(id: string | number | null): void {
  resetInMemoryAccountState();
  beginEmptying(caches);
  setActiveViewerScope(id);
  cachesViewer = Promise.resolve(getActiveViewerScope());
}

async function tell(follow: FollowViewer): Promise<void> {
  try {
    await follow(getActiveViewerScope());
  } catch (error) {
    console.warn('Could not follow the viewer', error);
  }
}

function tellFollowers(): void {
  isViewerKnown = true;
  for (const follow of followers) void tell(follow);
}

/** For a session that starts or is confirmed. Where its viewer is the one that was, everything stays. */
export async function prepareViewerCaches(accessToken: string | null): Promise<void> {
  const id = viewerIdFromToken(accessToken);
  if ((await cachesViewer) === scopeOfViewer(id)) setActiveViewerScope(id);
  else changeViewer(id);
  tellFollowers();
}

/** For a session that ends. */
export function clearViewerCaches(): void {
  changeViewer(null);
  tellFollowers();
}

/**
 * `empty` removes what a cache holds for every viewer. It must reach the cache before anything that is written there
 * after the call.
 */
export function registerViewerCache(empty: EmptyCache): void {
  caches.add(empty);
  if (emptying) beginEmptying([empty], emptying);
}

/**
 * `follow` is called whenever a session starts, is confirmed or ends, often with the same viewer as before; and at once
 * when the viewer is known already.
 */
export function registerViewerFollower(follow: FollowViewer): void {
  followers.add(follow);
  if (isViewerKnown) void tell(follow);
}
