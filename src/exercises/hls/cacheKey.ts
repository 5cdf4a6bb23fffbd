import { sha256Hex } from '@/core/media/sha256Hex';
import { getActiveViewerScope } from '@/core/session/viewer';

interface StreamedExercise {
  id?: string | number | null;
  hlsVersion?: string | number | null;
  hls_version?: string | number | null;
  hlsUrl?: string | null;
  hls_url?: string | null;
}

const textOf = (value: unknown) => (value ? String(value).trim() : '');

/** What an exercise's stream is known by, however its address changes. */
export function hlsSegmentCacheKeyForExercise(exercise: StreamedExercise | null | undefined): string | null {
  const id = textOf(exercise?.id);
  const version = textOf(exercise?.hlsVersion) || textOf(exercise?.hls_version);
  if (id) return version ? `${id}:${version}` : id;
  return textOf(exercise?.hlsUrl) || textOf(exercise?.hls_url) || null;
}

/** The name of a stream's folder, and of its entry in the index. */
export const entryKeyOf = (identity: string): Promise<string> =>
  sha256Hex(`${getActiveViewerScope()}:hls-segment-cache-v4:${identity}`);

/** The exercise that an address of the API belongs to. */
export function exerciseIdOf(address: string): string | null {
  const id = /^[^?#]*\/api\/exercises\/([^/?#]+)\/hls\//.exec(address)?.[1];
  if (!id) return null;
  try {
    return decodeURIComponent(id);
  } catch {
    return id;
  }
}
