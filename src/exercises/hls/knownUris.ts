import type { HlsCacheEntry } from './entries';

/** Streams that were found on the device in this run, so that a screen knows their address before it is first drawn. */
const known = new Map<string, HlsCacheEntry>();

export const rememberUri = (identity: string, entry: HlsCacheEntry): void => void known.set(identity, entry);

export function knownUri(identity: string): string | null {
  const entry = known.get(identity);
  return entry && entry.expiresAt > Date.now() ? entry.localMasterUri : null;
}

export function forgetUris(gone?: readonly HlsCacheEntry[]): void {
  for (const [identity, { cacheKey }] of known) {
    if (!gone || gone.some((entry) => entry.cacheKey === cacheKey)) known.delete(identity);
  }
}
