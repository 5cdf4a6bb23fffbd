/*
 * Makes a copy of an HLS stream whose beginning lies on the device. The master playlist gives the
 * variants, sharpest first; for each one kept, its playlist is fetched, its first segments are
 * downloaded and a playlist naming their new places is written. The new master comes last, as it
 * names just the variants that were stored. A failure in one variant rejects the whole copy, and
 * what was written by then is not removed here.
 */
import { downloadCacheFile } from '@/core/media/download';
import { extensionOf } from '@/core/media/cacheKey';
import { files } from '@/native/files';

import { measureFolder, type HlsCacheEntry } from './entries';
import { inParallel } from './inParallel';
import { filesOfPlaylist, moveMasterPlaylist, movePlaylist, variantsOfMaster } from './playlists';

export interface CopyLimits {
  /** Media segments to store of each variant; 3 without it. */
  segmentLimit?: number;
  /** Variants to keep, the sharpest; 3 without it. */
  variantLimit?: number;
  /** Variants that are fetched at the same time; 2 without it. */
  variantConcurrency?: number;
}

const whole = (value: number | undefined, usual: number, least: number) => Math.max(least, Math.floor(value ?? usual));
const isWeb = (address: string) => /^https?:\/\//i.test(address);

async function fetchPlaylist(address: string): Promise<string> {
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`HLS cache fetch failed ${answer.status}`);
  const text = await answer.text();
  // The sign-in page of a gym's network is answered with a 200 as well.
  if (!text.trimStart().startsWith('#EXTM3U')) throw new Error('HLS cache fetch gave no playlist');
  return text;
}

/** Stores a stream's playlists and the first segments of its variants; what is not stored keeps its remote address. */
export async function buildLocalCopy(
  address: string,
  folder: string,
  limits: CopyLimits,
): Promise<Pick<HlsCacheEntry, 'localMasterUri' | 'size' | 'segmentCount' | 'variantCount'>> {
  // With 0 the playlists are stored without segments. The variant limit is held to at least 1,
  // since a copy without variants is an error below.
  const segmentLimit = whole(limits.segmentLimit, 3, 0);
  const master = await fetchPlaylist(address);
  const variants = variantsOfMaster(master, address).slice(0, whole(limits.variantLimit, 3, 1));
  const concurrency = whole(limits.variantConcurrency, 2, 1);
  // `index` is the variant's place in the master playlist, not in this sorted list, so file names
  // stay distinct and don't depend on sharpness.
  const stored = await inParallel(variants, concurrency, async ({ address: variant, index }) => {
    if (!isWeb(variant)) return null;
    const { playlist, sizes } = await storeSegments(variant, `${folder}variant_${index}`, segmentLimit);
    const place = `${folder}variant_${index}.m3u8`;
    await files.writeText(place, playlist);
    return { variant, place, sizes };
  });

  const found = stored.filter((variant) => variant !== null);
  if (found.length === 0) throw new Error('HLS cache found no variant to store');
  // Keyed by remote address, which is how `moveMasterPlaylist` looks up each line.
  const places = new Map(found.map(({ variant, place }) => [variant, place]));
  const sizes = found.flatMap((variant) => variant.sizes);
  const localMasterUri = `${folder}master.m3u8`;
  await files.writeText(localMasterUri, moveMasterPlaylist(master, address, places));
  // The sum of the segments leaves out the playlists, and measuring the folder gives 0 when it
  // can't be read, so the larger one counts.
  return {
    localMasterUri,
    size: Math.max(
      sizes.reduce((sum, size) => sum + size, 0),
      await measureFolder(folder),
    ),
    segmentCount: sizes.length,
    variantCount: places.size,
  };
}

async function storeSegments(variant: string, name: string, limit: number) {
  const text = await fetchPlaylist(variant);
  const places: string[] = [];
  const sizes: number[] = [];
  // `places` gets one entry per file, in order, because `movePlaylist` asks by index. With a limit
  // of 1 and three web segments it holds one local place and two remote addresses, while `sizes`
  // holds one number.
  for (const [index, address] of filesOfPlaylist(text, variant).entries()) {
    const isStored = index < limit && isWeb(address);
    const place = isStored ? `${name}_seg_${index}${extensionOf(address, '.ts')}` : address;
    if (isStored) sizes.push(await downloadCacheFile(address, place, 'HLS segment cache download'));
    places.push(place);
  }
  return { playlist: movePlaylist(text, variant, (address, index) => places[index] ?? address), sizes };
}
