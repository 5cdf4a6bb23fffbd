/*
 * Shows the page on which a workout is played. WorkoutPlayer turns the address into props and
 * picks the key under which a player lives, PlayerOf creates the player's store and runs the hooks
 * that load its entries, and Screen reads that store through PlayerContext and draws it. When the
 * store's workoutId comes to differ from the one opened, the new id goes back up into the address
 * while the same player stays mounted.
 */
import { Redirect, useLocalSearchParams, useNavigation } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';

import { useAuthStore } from '@/core/session/store';
import { PlayerHeader } from '@/exercises/widgets/PlayerHeader';
import { useExerciseStore } from '@/exercises/store';
import { keyboard } from '@/native/keyboard';
import { color } from '@/shell/theme';

import { useCurrentExercise } from '../currentExercise';
import { DraftDialogs } from '../drafts/DraftDialogs';
import { PlayerTitle } from '../drafts/PlayerTitle';
import { TitleSuggestions } from '../drafts/TitleSuggestions';
import { useDrafts } from '../drafts/useDrafts';
import { EditDialogs } from '../dialogs/EditDialogs';
import { PlayerErrorBar } from '../dialogs/PlayerErrorBar';
import { usePlayerEdits } from '../dialogs/usePlayerEdits';
import { installFromStore, useLoadedEntries } from '../loading';
import { PlayerControls } from '../panel/PlayerControls';
import { VideoLayer } from '../playlist/VideoLayer';
import { useKeptPlace } from '../place';
import { loadPlayerPrefs } from '../preferences';
import { createPlayer, hasExercise, PlayerContext, usePlayer } from '../state';
import { useSession } from '../useSession';
import { ActionRail } from '../widgets/ActionRail';
import { OwnerBadge } from '../widgets/OwnerBadge';
import { RemovedExercise } from '../widgets/RemovedExercise';
import { NothingToPlay } from '../widgets/NothingToPlay';

type Parameters = Partial<Record<'id' | 'initialExerciseId' | 'username' | 't', string | string[]>>;

/**
 * Of a parameter that is given several times the first counts. An empty string becomes undefined,
 * so an empty id leads to the redirect just as a missing one does.
 */
const firstOf = (parameter: string | string[] | undefined): string | undefined =>
  (Array.isArray(parameter) ? parameter[0] : parameter) || undefined;

/**
 * The id under which a workout was opened. One that was just made gets another from the server, which the address takes
 * over: the page can be loaded again then, and the player goes on.
 */
function useOpenedId(id: string | undefined) {
  const navigation = useNavigation<{ setParams(params: { id: string }): void }>();
  const [given, setGiven] = useState({ id, serverId: id });
  const takeServerId = (serverId: string) => {
    // Comes before the address changes. If the page were drawn with the new id while given still
    // held the old one, the key would change and the player would start afresh.
    setGiven({ id, serverId });
    navigation.setParams({ id: serverId });
  };
  // Opened as 'a' and named '42' by the server, given is { id: 'a', serverId: '42' }: the address
  // now says '42', and this still gives 'a'. An id that isn't the serverId is passed on as it is,
  // so another workout gets another player.
  return { openedId: id === given.serverId ? given.id : id, takeServerId };
}

/** Plays a workout exercise by exercise. Who owns it trains and changes it here, everybody else looks at it. */
export function WorkoutPlayer() {
  const { id, initialExerciseId, username, t } = useLocalSearchParams<Parameters>();
  const { openedId: workoutId, takeServerId } = useOpenedId(firstOf(id));
  const owner = firstOf(username);
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  // Must stay below the hooks, which have to run in the same order at each drawing.
  if (!workoutId) return <Redirect href="/workouts" />;
  return (
    <PlayerOf
      // What a viewer has seen here ends with their session.
      key={`${isLoggedIn} ${owner} ${workoutId}`}
      workoutId={workoutId}
      username={owner}
      initialExerciseId={firstOf(initialExerciseId)}
      version={firstOf(t)}
      onServerId={takeServerId}
    />
  );
}

/**
 * initialExerciseId and version aren't part of the key, so new values reach the player that is
 * already running instead of replacing it.
 */
interface PlayerOfProps {
  workoutId: string;
  username: string | undefined;
  initialExerciseId: string | undefined;
  version: string | undefined;
  /** The server calls the workout otherwise than this phone did. */
  onServerId(id: string): void;
}

function PlayerOf({ workoutId, username, initialExerciseId, version, onServerId }: PlayerOfProps) {
  // Made in the initial function of useState, so later drawings keep the same store. Another
  // workout gets its own through the key.
  const [player] = useState(() => {
    const created = createPlayer(workoutId, username);
    // Set before the entries go in, so the wish is already known when installFromStore fills the
    // player.
    created.getState().set({ wantedExerciseId: initialExerciseId ?? null });
    // So that the exercise is there at the first drawing.
    installFromStore(created);
    return created;
  });
  const loadAgain = useLoadedEntries(player, initialExerciseId, version);
  useKeptPlace(player, initialExerciseId, version);
  useSession(player);
  const id = player((state) => state.workoutId);
  // WorkoutPlayer passes a new function at each drawing. As an effect event it needn't be a
  // dependency, so the effect runs for a changed id and not for each drawing.
  const tellServerId = useEffectEvent(onServerId);
  useEffect(() => {
    if (id !== workoutId) tellServerId(id);
  }, [id, workoutId]);
  useEffect(() => {
    void loadPlayerPrefs(player);
    // The function that subscribe returns serves as the effect's cleanup and ends the listening
    // when the player goes.
    return keyboard.subscribe(() => player.getState().set({ isKeyboardShown: keyboard.height() > 0 }));
  }, [player]);
  return (
    <PlayerContext value={player}>
      <Screen onLoadAgain={loadAgain} />
    </PlayerContext>
  );
}

function Screen({ onLoadAgain }: { onLoadAgain(): void }) {
  const isShown = usePlayer(hasExercise);
  const edits = usePlayerEdits();
  const { updateField } = useDrafts();
  // Stands above the early return, so it also asks while there is nothing to show yet.
  useFetchedExercise();

  if (!isShown) return <NothingToPlay onLoadAgain={onLoadAgain} />;
  return (
    <View style={styles.screen}>
      <View
        style={styles.filling}
        onStartShouldSetResponder={() => {
          // Answering false lets a touch on the video close the keyboard without this view
          // claiming the touch.
          Keyboard.dismiss();
          return false;
        }}
      >
        <VideoLayer />
      </View>
      <View style={styles.top}>
        <PlayerHeader onBack={edits.goBack}>
          <PlayerTitle />
        </PlayerHeader>
        <RemovedExercise />
        <TitleSuggestions />
        <ActionRail edits={edits} />
      </View>
      <OwnerBadge />
      <PlayerControls onMetricPress={edits.pressMetric} onMetricChange={updateField} onFinish={edits.finish} />
      <DraftDialogs />
      <EditDialogs />
      <PlayerErrorBar />
    </View>
  );
}

/** Asks for an exercise of which the workout says nothing. */
function useFetchedExercise(): void {
  const { entry, meta } = useCurrentExercise();
  // Undefined for no entry, for a draft and once the details are there. The effect depends on this
  // string alone, so drawing again doesn't ask again for the same exercise.
  const id = entry && !entry.isDraft && !meta?.id ? entry.exerciseId : undefined;
  useEffect(() => {
    if (id) void useExerciseStore.getState().fetchExerciseById(id, ['exercises']);
  }, [id]);
}

/**
 * The video fills the screen beneath the top area. With box-none that area takes no touches
 * itself, so they reach the video, while its buttons still work.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  filling: { position: 'absolute', inset: 0 },
  top: { flex: 1, pointerEvents: 'box-none' },
});
