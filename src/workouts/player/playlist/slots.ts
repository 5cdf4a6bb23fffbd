import { useExerciseMeta } from '../currentExercise';
import type { ExerciseMeta } from '../records';
import { usePlayer } from '../state';

/** An exercise of the playlist: the one that plays or one beside it. */
export interface PlaylistSlot {
  index: number;
  meta: ExerciseMeta;
  /** Another one as soon as there is another film to play. */
  slotKey: string;
  isActive: boolean;
}

/** The slot so many places from the current one. */
export function usePlaylistSlot(distance: -1 | 0 | 1): PlaylistSlot | undefined {
  const index = usePlayer((player) => player.currentIndex) + distance;
  const entry = usePlayer((player) => player.entries[index]);
  const meta = useExerciseMeta(entry);
  if (!entry || !meta) return undefined;
  const film = meta.hlsVersion ?? meta.hlsUrl ?? meta.videoUrl ?? 'no-video-version';
  return { index, meta, slotKey: `${entry.key}::${entry.exerciseId}::${film}`, isActive: distance === 0 };
}
