/*
 * Shows one set of an exercise as a row of editable fields with a check, and keeps what the coach
 * types until a logged value replaces it. Three sources feed the shown numbers: the logged set,
 * the local entries and the target. Completing reads the fields through a ref and hands the result
 * to onComplete. The row changes no record itself: its done look follows the set prop, so it
 * appears once the parent passes a completed set.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, doneSetGround, radius, sessionColor, size } from '@/shell/theme';
import { useIsSettling } from '@/shell/useIsSettling';
import { Eased } from '@/shell/widgets/look/Eased';
import { Icon } from '@/shell/widgets/Icon';
import { StillView } from '@/shell/widgets/press/StillView';
import { Touchable } from '@/shell/widgets/Touchable';
import { SetFields, type SetFieldsHandle } from '@/exercises/sets/SetFields';

import type { SessionSetLog } from '../../sessionRecords';
import type { SetValues } from '../store';
import { SwipeToUndo } from './SwipeToUndo';

/** Null for what nobody has touched. */
interface Entries {
  /** The set's own values by then. */
  logged: string;
  reps: number | null;
  weightKg: number | null;
}

interface SetRowProps {
  exerciseName: string;
  setNumber: number;
  /** Null for one that was never logged. */
  set: SessionSetLog | null;
  targetReps: number | null;
  /** Of a timed exercise. */
  isInSeconds: boolean;
  /** What is to be lifted, as far as anybody knows. */
  targetWeight: number;
  /** The next set to do. */
  isCurrent: boolean;
  /** It lies on the card of the exercise that is being done. */
  isOnRaised: boolean;
  onComplete(done: SetValues): void;
  onUndo(): void;
}

/** What is entered stays when an answer arrives: only the values of a set that was logged take its place. */
function useEntries(set: SessionSetLog | null, target: SetValues) {
  // A set that was never logged counts as one with both values null, so the code below needs no
  // case of its own for it.
  const { repsActual = null, weightKgActual = null } = set ?? {};
  const isDone = set?.isCompleted ?? false;
  // A fingerprint of the set's values, compared as text: a completed set of 8 reps at 60 kg gives
  // "true,8,60", and an unlogged one "false,,", because join writes null as nothing.
  const logged = [isDone, repsActual, weightKgActual].join();
  const [state, setState] = useState<Entries>({ logged, reps: repsActual, weightKg: weightKgActual });
  // Setting state while rendering makes React render again at once, before the old numbers are
  // shown. The comparison is what ends this: after the update both texts are equal. Without it the
  // component would render without end.
  if (state.logged !== logged) {
    // A value that the answer leaves null keeps its entry. If 8 reps were typed and the answer has
    // null reps and 60 kg, the entries become 8 and 60.
    setState({ logged, reps: repsActual ?? state.reps, weightKg: weightKgActual ?? state.weightKg });
  }
  // Merges into the newest state, so that two changes in quick succession, such as reps and then
  // weight, don't overwrite each other.
  const change = (values: Partial<Entries>) => setState((now) => ({ ...now, ...values }));
  // A completed set shows its logged value, otherwise the entry counts, and last the target. With
  // a target of 10 and 8 typed, an open set shows 8; once it is completed with 9, it shows 9. An
  // entered 0 stands, since ?? passes over null and undefined but not 0.
  const done = {
    reps: (isDone ? repsActual : null) ?? state.reps ?? target.reps,
    weightKg: (isDone ? weightKgActual : null) ?? state.weightKg ?? target.weightKg,
  };
  return [done, change] as const;
}

/** One set as the coach logs it: enter what was done, then tap the check. */
export function SetRow({ exerciseName, setNumber, set, targetReps, isInSeconds, targetWeight, ...row }: SetRowProps) {
  const { isCurrent, isOnRaised, onComplete, onUndo } = row;
  const [done, change] = useEntries(set, { reps: targetReps ?? 0, weightKg: targetWeight });
  const isCompleted = set?.isCompleted ?? false;
  const isSettling = useIsSettling(isCompleted);
  const name = `${exerciseName} set ${setNumber}`;
  // Being current wins over lying on a raised card. The result is used while the set is open; a
  // completed one has transparent fields, so that the ground of the row shows through.
  const open = isCurrent ? 'high' : isOnRaised ? 'control' : 'raised';

  const fields = useRef<SetFieldsHandle>(null);
  const complete = () => {
    // The fields are read at the moment of the press instead of from the rendered values. When
    // they give nothing back, onComplete is not called and the set stays as it is.
    const entered = fields.current!.read();
    if (entered) onComplete(entered);
  };
  const undo = () => {
    change({ weightKg: null });
    onUndo();
  };
  return (
    <StillView isStill={isSettling}>
      <SwipeToUndo isDone={isCompleted} onUndo={undo}>
        <View style={[styles.row, isCurrent && styles.current, isCompleted && styles.done]}>
          <SetFields
            ref={fields}
            name={name}
            setNumber={setNumber}
            values={done}
            isInSeconds={isInSeconds}
            disabled={isCompleted}
            ground={isCompleted ? 'transparent' : open}
            ink="muted"
            onChange={change}
          />
          <Touchable
            role="checkbox"
            aria-checked={isCompleted}
            aria-label={`${isCompleted ? 'Undo' : 'Complete'} ${name}`}
            onPress={isCompleted ? undo : complete}
            reach={(size.touch - MARK) / 2}
            style={[
              styles.mark,
              isCompleted ? styles.checked : styles.ring,
              isCurrent && styles.currentRing,
              set?.unsaved === 'refused' && styles.refusedRing,
            ]}
          >
            {isCompleted && <Icon name="check-bold" size={size.iconMedium} color="onAccent" />}
          </Touchable>
          {isCompleted && set?.unsaved === 'waiting' && <WaitingMark />}
        </View>
      </SwipeToUndo>
    </StillView>
  );
}

/** Comes slowly, so that nobody sees it while the line is good. */
const WaitingMark = () => (
  <View role="img" aria-label="Waits for a connection" style={styles.waiting}>
    <Eased at={1} enters="cubic" opacity={[0, 1]}>
      <Icon name="clock-outline" size={WAITING} color="soft" />
    </Eased>
  </View>
);

/**
 * The side of the drawn check. SetRow passes half of what it lacks up to size.touch as the reach:
 * with a size.touch of 44 that would be (44 - 32) / 2 = 6.
 */
const MARK = 32;
const WAITING = 14;

/**
 * Order matters where these are combined, as later styles win: done covers the ground of current,
 * and refusedRing the colour of currentRing. The two ring colours bring no width, so they need
 * ring beside them to be visible.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 46, paddingHorizontal: 8, borderRadius: radius.inner },
  current: { backgroundColor: color.control },
  done: { backgroundColor: doneSetGround },
  mark: { width: MARK, height: MARK, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  ring: { borderWidth: 2, borderColor: color.faint },
  currentRing: { borderColor: color.soft },
  refusedRing: { borderColor: color.bad },
  checked: { backgroundColor: sessionColor.completed },
  waiting: {
    position: 'absolute',
    right: 4,
    bottom: 4,
    padding: 1,
    borderRadius: radius.pill,
    backgroundColor: doneSetGround,
    pointerEvents: 'none',
  },
});
