/*
 * Lays out the player's round buttons and ties each to the shared player state, to the edits
 * handed in or to the like of the current exercise. Which buttons appear depends on whether the
 * viewer may edit the workout and on what `useCurrentExercise` reports, so the rail changes as the
 * viewer moves between entries.
 */
import { StyleSheet, View } from 'react-native';

import { LikeButton, RailButton } from '@/exercises/film/RailButton';
import { space } from '@/shell/theme';

import { useCurrentExercise } from '../currentExercise';
import type { PlayerEdits } from '../dialogs/usePlayerEdits';
import { toggleMute } from '../preferences';
import { usePlayer, usePlayerStore } from '../state';
import { useLike } from '../useLike';
import { useIsShortScreen } from './useIsShortScreen';

/** The round buttons down the film's right edge. */
export function ActionRail({ edits }: { edits: PlayerEdits }) {
  const player = usePlayerStore();
  const { set, openDialog } = player.getState();
  // The rail doesn't hide itself when this is false: its first button then becomes the way to
  // bring the controls back.
  const areControlsVisible = usePlayer(({ areControlsVisible: visible }) => visible);
  // The icon shows how it is now, the label what a press does: while muted, `volume-off` stands
  // with "Sound on".
  const isMuted = usePlayer((state) => state.isMuted);
  const canEdit = usePlayer((state) => state.canEdit);
  const { isOpen } = useCurrentExercise();
  // Called even where no heart is drawn, since hooks can't depend on a condition. It also listens
  // for the server's answers to likes as long as the rail is mounted.
  const like = useLike();
  const isShort = useIsShortScreen();
  return (
    <View style={[styles.rail, isShort && styles.short]}>
      <RailButton
        icon={areControlsVisible ? 'fullscreen' : 'fullscreen-exit'}
        label={areControlsVisible ? 'Hide controls' : 'Show controls'}
        onPress={() => set({ areControlsVisible: !areControlsVisible })}
      />
      {isOpen && <RailButton icon="history" label="History" onPress={edits.openHistory} />}
      <RailButton
        icon={isMuted ? 'volume-off' : 'volume-high'}
        label={isMuted ? 'Sound on' : 'Sound off'}
        onPress={() => toggleMute(player)}
      />
      {canEdit && <RailButton icon="plus" label="Add exercise" onPress={() => openDialog({ name: 'addExercise' })} />}
      <RailButton icon="note-text-outline" label="Notes" onPress={edits.openNotes} />
      {isOpen && <LikeButton isLiked={like.likedByMe} count={like.likeCount} onPress={like.toggle} />}
    </View>
  );
}

/**
 * `short` comes second in the style list, so its smaller gap replaces that of `rail`.
 */
const styles = StyleSheet.create({
  rail: { alignSelf: 'flex-end', gap: space.m, paddingRight: space.m },
  short: { gap: space.xs },
});
