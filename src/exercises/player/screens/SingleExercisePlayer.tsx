/*
 * Reads an exercise id, and perhaps a comment id, from the route and builds the player around
 * them. The played list decides which exercise shows, and the film, title, rail, panel and comment
 * sheet take that same record. Next and Prev lead back into the list hook, whose change of the
 * shown id renders the whole screen anew. The flags for the panel, the adding and the copied link
 * live here, so a step to another exercise keeps them, while a new route id resets them.
 */
import { router, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';

import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Toast } from '@/shell/widgets/Toast';
import { CommentSheet } from '@/social/comments/widgets/CommentSheet';

import { useProcessingUpdates } from '../../widgets/useProcessingUpdates';
import { showExercise } from '../changeExercise';
import { addToLastWorkout, shareExercise, toggleLike } from '../exerciseActions';
import { titleOf } from '../titleOf';
import { useCommentsOpen } from '../useCommentsOpen';
import { usePlayedList } from '../usePlayedList';
import { usePreparedNeighbours } from '../usePreparedNeighbours';
import { useVideoMuted } from '../../film/useVideoMuted';
import { ExerciseMedia } from '../widgets/ExerciseMedia';
import { ExerciseTitle } from '../widgets/ExerciseTitle';
import { MissingFilm } from '../../film/MissingFilm';
import { PlayerHeader } from '../widgets/PlayerHeader';
import { PlayerPanel } from '../widgets/PlayerPanel';
import { PlayerRail } from '../widgets/PlayerRail';

/**
 * Opened straight from a link, the player has no screen behind it. The start page then replaces
 * it, so that going back from there doesn't lead into the player again.
 */
const goBack = () => (router.canGoBack() ? router.back() : router.replace('/'));

type PlayerParams = {
  /**
   * Without it the list begins with the first of the viewer's own exercises.
   */
  exerciseId?: string;
  /** Opens the comments at this one. */
  commentId?: string;
};

/**
 * The key has to be set from outside Player. usePlayedList takes the id as the initial value of
 * its state, so without a new key a mounted screen would go on showing the exercise it had before.
 */
export function SingleExercisePlayer() {
  const { exerciseId, commentId } = useLocalSearchParams<PlayerParams>();
  // Opened for another exercise, it begins anew.
  return <Player key={exerciseId} exerciseId={exerciseId} commentId={commentId} />;
}

/** Plays exercises over the whole screen, one after another. */
function Player({ exerciseId, commentId }: PlayerParams) {
  // The screen can stay mounted beneath another one; its film must not play on there.
  const isFocused = useIsFocused();
  // After a step, `exercise` is no longer the one that `exerciseId` names, so what acts on the
  // film in view has to use `exercise`.
  const { exercise, exercises, index, isLoading, showNext, showPrevious } = usePlayedList(exerciseId);
  const [isMuted, toggleMuted] = useVideoMuted();
  // Hiding the panel takes Next and Prev away with it. The rail stays, since its button brings the
  // panel back.
  const [isPanelShown, setIsPanelShown] = useState(true);
  const [isAdding, setIsAdding] = useState(false);
  const [isLinkCopied, setIsLinkCopied] = useState(false);
  const [isCommenting, setIsCommenting] = useCommentsOpen(exercise, { exerciseId, commentId });
  usePreparedNeighbours(exercises, index);
  useProcessingUpdates();

  // Must stay below the hooks: React needs the same ones in each render, and the exercise may be
  // missing in one and there in the next.
  if (!exercise) return <NothingToPlay isLoading={isLoading} />;
  // Holds on to the exercise of the render in which it was pressed, so a step to the next one
  // meanwhile doesn't change what is added.
  const add = async () => {
    setIsAdding(true);
    await addToLastWorkout(exercise);
    setIsAdding(false);
  };
  // Mounts the exercise in view and its direct neighbours: of ten, index 3 gives 2 to 4, index 0
  // gives 0 and 1, index 9 gives 8 and 9. Without the Math.max, index 0 would slice from -1, the
  // end of the list. The keys let a neighbour stay mounted when it moves into view, and a new
  // hlsVersion mounts the media afresh.
  return (
    <View style={styles.screen}>
      <View
        style={styles.filling}
        onStartShouldSetResponder={() => {
          // Dismissing the keyboard also takes the focus from the title field, which saves the
          // title on blur.
          Keyboard.dismiss();
          // Acts on the touch without claiming it as the responder.
          return false;
        }}
      >
        {exercises.slice(Math.max(0, index - 1), index + 2).map((near) => (
          <ExerciseMedia
            key={`${near.id} ${near.hlsVersion}`}
            exercise={near}
            isShown={near === exercise}
            isPlaying={isFocused}
            isMuted={isMuted}
          >
            <MissingFilm exercise={near} />
          </ExerciseMedia>
        ))}
      </View>
      <View style={styles.top}>
        <PlayerHeader onBack={goBack}>
          <ExerciseTitle key={exercise.id} exercise={exercise} />
        </PlayerHeader>
        <PlayerRail
          exercise={exercise}
          isPanelShown={isPanelShown}
          isMuted={isMuted}
          onTogglePanel={() => setIsPanelShown(!isPanelShown)}
          onToggleMuted={toggleMuted}
          onShare={() => void shareExercise(exercise).then(setIsLinkCopied)}
          onComment={() => setIsCommenting(true)}
          onToggleLike={() => void toggleLike(exercise)}
        />
        {isLinkCopied && <Toast text="Link copied" onEnd={() => setIsLinkCopied(false)} />}
      </View>
      {isPanelShown && (
        <PlayerPanel
          position={index + 1}
          count={exercises.length}
          isAdding={isAdding}
          onAdd={() => void add()}
          onNext={showNext}
          onPrevious={showPrevious}
        />
      )}
      <CommentSheet
        visible={isCommenting}
        targetType="exercise"
        targetId={exercise.id}
        title={titleOf(exercise)}
        initialCount={exercise.commentCount}
        focusCommentId={commentId}
        onClose={() => setIsCommenting(false)}
        onCountChange={(commentCount) => showExercise(exercise.id, { commentCount })}
      />
    </View>
  );
}

/**
 * Has its own button back, as the player's header isn't drawn here; one can leave while the list
 * is still loading, too.
 */
function NothingToPlay({ isLoading }: { isLoading: boolean }) {
  return (
    <View style={[styles.screen, styles.message]}>
      <AppText color="soft">{isLoading ? 'Loading exercises...' : 'There is nothing to play here.'}</AppText>
      <Button label="Go Back" kind="line" onPress={goBack} />
    </View>
  );
}

/**
 * `top` lies over the film and takes the height that the panel leaves. With box-none it lets
 * touches between its buttons through to the film.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  message: { alignItems: 'center', justifyContent: 'center', gap: space.l },
  filling: { position: 'absolute', inset: 0 },
  top: { flex: 1, pointerEvents: 'box-none' },
});
