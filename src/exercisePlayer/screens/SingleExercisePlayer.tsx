/*
 * Plays one exercise at a time over the whole screen, with a header, a rail of buttons, a panel
 * and a comment sheet laid over the media. The route parameters choose the source, either a named
 * person's public exercises or the viewer's own. That source goes into usePlayedList, which
 * decides what shows and hands back the steps to either side; while it gives no exercise, a
 * message takes the place of the whole player. Changed comment counts go back to the store and,
 * where it accepts them, to the source.
 */
import { useIsFocused, useLocalSearchParams, useNavigation } from 'expo-router';
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';

import { shareExercise } from '@/exercises/exerciseActions';
import { MissingFilm } from '@/exercises/film/MissingFilm';
import { usePreparedNeighbours } from '@/exercises/film/usePreparedNeighbours';
import { useVideoMuted } from '@/exercises/film/useVideoMuted';
import { toggleLike } from '@/exercises/likes';
import { useExerciseStore } from '@/exercises/store';
import { titleOf } from '@/exercises/titleOf';
import { LoginToSeeExercises } from '@/exercises/widgets/NoExercises';
import { PlayerHeader } from '@/exercises/widgets/PlayerHeader';
import { useProcessingUpdates } from '@/exercises/widgets/useProcessingUpdates';
import { goBack } from '@/shell/navigation';
import { color, space } from '@/shell/theme';
import { useSession } from '@/shell/useSession';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { Toast } from '@/shell/widgets/layers/Toast';
import { CommentSheet } from '@/social/comments/widgets/CommentSheet';

import { addToLastWorkout } from '../addToLastWorkout';
import { type ExerciseSource, useOwnExercises, usePublicExercises } from '../exerciseSource';
import { useCommentsOpen } from '../useCommentsOpen';
import { type PlayedList, usePlayedList } from '../usePlayedList';
import { ExerciseMedia } from '../widgets/ExerciseMedia';
import { ExerciseTitle } from '../widgets/ExerciseTitle';
import { PlayerPanel } from '../widgets/PlayerPanel';
import { PlayerRail } from '../widgets/PlayerRail';

/**
 * One way out for the header, the loading message, the login prompt and the empty states.
 */
const leave = () => goBack('/workouts');
const back = { label: 'Go Back', onPress: leave };

type PlayerParams = {
  exerciseId?: string;
  /** Opens the comments at this one. */
  commentId?: string;
};

type RouteParams = PlayerParams & {
  /** "public" for what the person called `username` shares; otherwise the viewer's own exercises are played. */
  source?: string;
  username?: string;
};

/**
 * Each source comes from a hook of its own, and hooks can't be called conditionally. So the choice
 * falls between two components, and each of them calls its one hook in every render.
 */
export function SingleExercisePlayer() {
  // commentId stays out of the key: a link to another comment on the same exercise keeps the
  // player mounted, and useCommentsOpen reacts to the new id.
  const { source, username, ...params } = useLocalSearchParams<RouteParams>();
  // Opened for another exercise, it begins anew.
  const key = `${username} ${params.exerciseId}`;
  // Both parts are needed: "public" without a username falls through to the viewer's own
  // exercises.
  if (source === 'public' && username) return <PublicPlayer key={key} username={username} {...params} />;
  return <OwnPlayer key={key} {...params} />;
}

const OwnPlayer = (params: PlayerParams) => <Player {...params} source={useOwnExercises()} />;

const PublicPlayer = ({ username, ...params }: PlayerParams & { username: string }) => (
  <Player {...params} source={usePublicExercises(username)} />
);

/** Plays exercises over the whole screen, one after another. */
function Player({ exerciseId, commentId, source }: PlayerParams & { source: ExerciseSource }) {
  const isFocused = useIsFocused();
  const navigation = useNavigation();
  // What is left in list is just what NothingToPlay needs to choose its message.
  const { exercise, exercises, index, showNext, showPrevious, ...list } = usePlayedList(exerciseId, source);
  const [isMuted, toggleMuted] = useVideoMuted();
  // Kept here because the rail switches it and the panel obeys it; it outlasts a step to the next
  // exercise.
  const [isPanelShown, setIsPanelShown] = useState(true);
  const { isBusy: isAdding, run } = useWork();
  const [isLinkCopied, setIsLinkCopied] = useState(false);
  const [isCommenting, setIsCommenting] = useCommentsOpen(exercise, { exerciseId, commentId });
  usePreparedNeighbours(exercises, index);
  useProcessingUpdates();

  // The hooks of this component all stand above this return, since React needs the same ones in
  // the same order whether or not there is an exercise.
  if (!exercise) return <NothingToPlay {...list} />;
  // Asks the navigation at the moment the callback runs. The isFocused above would still hold the
  // value of the render in which the button was pressed, though the person may have left since.
  const add = () => run(() => addToLastWorkout(exercise, () => navigation.isFocused()));
  // Mounts the shown exercise and its direct neighbours: at index 2 of five, slice(1, 4) gives
  // those at 1, 2 and 3. At index 0 a start of -1 would count from the end and give none of the
  // five, hence Math.max. hlsVersion is part of the key, so a new version of the film mounts its
  // media afresh.
  return (
    <View style={styles.screen}>
      <View
        style={styles.filling}
        onStartShouldSetResponder={() => {
          // Runs for touches that nothing inside the media claims, and puts the keyboard away. The
          // false below declines the touch, so that this view doesn't become its responder.
          Keyboard.dismiss();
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
        <PlayerHeader onBack={leave}>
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
          onToggleLike={() => toggleLike(exercise)}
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
        onCountChange={(commentCount) => {
          // The store and the source may each hold a copy of the exercise, so both learn the new
          // count; showExercise is optional in a source.
          useExerciseStore.getState().showChange(exercise.id, { commentCount });
          source.showExercise?.(exercise.id, { commentCount });
        }}
      />
    </View>
  );
}

type NothingToPlayProps = Pick<PlayedList, 'isLoading' | 'hasFailed' | 'retry' | 'showOthers'>;

/**
 * The order of the cases matters. Loading comes first, so that nothing is declared missing too
 * early. showOthers comes before hasFailed, since a list with other exercises can still be played;
 * with an empty list it is undefined, and a failure is then told apart from a list that is really
 * empty.
 */
function NothingToPlay({ isLoading, hasFailed, retry, showOthers }: NothingToPlayProps) {
  // While the session is still being settled, isLoggedIn alone proves nothing, so the login prompt
  // waits for isAuthLoading to end.
  const { isAuthLoading, isLoggedIn } = useSession();
  return (
    <View style={[styles.screen, styles.message]}>
      {isLoading ? (
        <>
          <AppText color="soft">Loading exercises...</AppText>
          <Button label="Go Back" kind="line" onPress={leave} />
        </>
      ) : !isLoggedIn && !isAuthLoading ? (
        <LoginToSeeExercises onBack={leave} />
      ) : showOthers ? (
        <EmptyState
          icon="dumbbell"
          title="This exercise can't be shown"
          message="It may have been deleted or made private, or there is no reception."
          actions={[
            { label: 'Try again', icon: 'refresh', onPress: retry },
            { label: 'Show the others', onPress: showOthers },
            back,
          ]}
        />
      ) : hasFailed ? (
        <EmptyState
          icon="cloud-off-outline"
          title="The exercises can't be loaded"
          actions={[{ label: 'Try again', icon: 'refresh', onPress: retry }, back]}
        />
      ) : (
        <EmptyState icon="dumbbell" title="There is nothing to play here" actions={[back]} />
      )}
    </View>
  );
}

/**
 * The top part takes the free height and thereby keeps the panel at the bottom. With box-none it
 * takes no touches itself, so those between its buttons reach the film behind.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  message: { alignItems: 'center', justifyContent: 'center', gap: space.l },
  filling: { position: 'absolute', inset: 0 },
  top: { flex: 1, pointerEvents: 'box-none' },
});
