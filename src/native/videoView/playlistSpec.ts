/*
 * Splits at the first line feed, so a key can't contain one.
 */
import type { PlaylistVideoSpec } from './playlistView.types';

export function readSpec(spec: PlaylistVideoSpec): { key: string; uri: string } {
  const end = spec.indexOf('\n');
  return { key: spec.slice(0, end), uri: spec.slice(end + 1) };
}
