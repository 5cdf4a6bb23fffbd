import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ApiRequestError } from '@/core/api/client';
import { hapticWarning } from '@/shell/haptics';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { CenterCard } from '@/shell/widgets/layers/CenterCard';
import { PillButton, pillLooks } from '@/shell/widgets/buttons/PillButton';
import { Toast } from '@/shell/widgets/layers/Toast';

import { deletionImpactFrom, NO_IMPACT, type ExerciseDeletionImpact } from '../deletionImpact';
import type { Exercise } from '../records';
import { useExerciseStore } from '../store';

export interface DeleteExerciseDialogProps {
  exercise: Pick<Exercise, 'id' | 'name'>;
  onClose(): void;
}

/** The server's refusal to delete what workouts use names them. */
function impactOfRefusal(error: unknown): ExerciseDeletionImpact | null {
  if (!(error instanceof ApiRequestError) || error.response?.status !== 409) return null;
  const body = error.response.data as { code?: unknown } | null;
  return body?.code === 'exercise_in_use' ? { ...deletionImpactFrom(body), hasActiveSnapshots: true } : null;
}

/** Asks before an exercise is deleted, and says what else that would touch. Mount it only while it is open. */
export function DeleteExerciseDialog({ exercise, onClose }: DeleteExerciseDialogProps) {
  const { id } = exercise;
  const fetchDeletionImpact = useExerciseStore((store) => store.fetchDeletionImpact);
  const deleteExercise = useExerciseStore((store) => store.deleteExercise);
  /** Null while the server is asked. */
  const [impact, setImpact] = useState<ExerciseDeletionImpact | null>(null);
  const { isBusy: isDeleting, problem, run, clearProblem } = useWork();

  useEffect(() => {
    // Without an answer the question is the plain one: the server still refuses what copies depend on.
    fetchDeletionImpact(id).then(setImpact, () => setImpact(NO_IMPACT));
  }, [id, fetchDeletionImpact]);

  const everywhere = impact?.hasActiveSnapshots ?? false;
  const confirm = async () => {
    hapticWarning();
    let refused: ExerciseDeletionImpact | null = null;
    const remove = async () => {
      try {
        await deleteExercise(id, { everywhere });
      } catch (error) {
        refused = impactOfRefusal(error);
        if (!refused) throw error;
        setImpact(refused);
      }
    };
    if ((await run(remove, () => 'Exercise could not be deleted.')) && !refused) onClose();
  };

  const title = everywhere ? 'Delete everywhere?' : 'Delete Exercise';
  const button = { height: 48, type: 'bodyStrong', side: space.l, stretch: true } as const;
  return (
    <CenterCard
      label={title}
      scrim="scrim"
      closesOutside={!isDeleting}
      onClose={() => !isDeleting && onClose()}
      behind={problem !== '' && <Toast text={problem} onEnd={clearProblem} />}
    >
      <View style={styles.texts}>
        <AppText type="head" role="heading" align="center">
          {title}
        </AppText>
        <Question name={exercise.name} impact={impact} />
      </View>
      <View style={styles.buttons}>
        <PillButton
          {...button}
          label="Cancel"
          look={pillLooks.text}
          disabled={!impact || isDeleting}
          onPress={onClose}
        />
        <PillButton
          {...button}
          label={everywhere ? 'Delete everywhere' : 'Delete'}
          look={pillLooks.danger}
          disabled={!impact}
          busy={isDeleting}
          onPress={() => void confirm()}
        />
      </View>
    </CenterCard>
  );
}

function Question({ name, impact }: { name?: string; impact: ExerciseDeletionImpact | null }) {
  const shownName = name ? <AppText style={styles.name}>{name}</AppText> : 'this exercise';
  if (!impact) return <Line>Checking where this exercise is used…</Line>;
  if (!impact.hasActiveSnapshots) return <Line>Delete {shownName}?</Line>;
  const { ownWorkoutReferences: own, externalWorkoutReferences: others } = impact;
  return (
    <>
      <Line>Copies of {shownName} are used in workouts.</Line>
      <Line>
        {others > 0
          ? `${others} copied ${others === 1 ? 'workout belongs' : 'workouts belong'} to other users. ` +
            'Deleting everywhere removes this exercise’s media from all of them.'
          : `It is used in ${own} of your ${own === 1 ? 'workout' : 'workouts'}.`}
      </Line>
      <Line>Sets, reps and notes will remain with an “Exercise removed by owner” placeholder.</Line>
    </>
  );
}

const Line = ({ children }: { children: React.ReactNode }) => (
  <AppText color="soft" align="center">
    {children}
  </AppText>
);

const styles = StyleSheet.create({
  texts: { gap: space.s, paddingTop: space.s, paddingBottom: space.m, paddingHorizontal: space.s },
  name: { fontWeight: '700' },
  buttons: { gap: space.s },
});
