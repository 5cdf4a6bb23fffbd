/*
 * Puts the treadmill run into the shared finish card and adds a field for the distance that the
 * machine displays. Figures, effort and the typed text come from the run store, and rating, going
 * on and typing go straight back to it. Saving, discarding and putting aside are left to whoever
 * renders it.
 */
import { kilometres } from '@/core/format';
import { StyleSheet, View } from 'react-native';

import { useIsOnline } from '@/core/connectivity';
import { FormInput } from '@/shell/form';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { FinishCard, type FinishCardProps } from '../../tracking/widgets/FinishCard';
import { CONSOLE_DISTANCE } from '../consoleDistance';
import { isUnderWay, useTreadmillRun, useTreadmillRunStore } from '../treadmillRun';

export type TreadmillFinishProps = Pick<FinishCardProps, 'onSave' | 'onDiscard' | 'onPutAside'>;

/** Asks whether the run is over, and how long it was by the treadmill's own account. */
export function TreadmillFinish({ onPutAside, ...answers }: TreadmillFinishProps) {
  // onPutAside is taken out of the props by name, so `answers` holds just the other two. Left in,
  // the spread further down would override the condition under which it is offered.
  const { rate, resume, typeConsole } = useTreadmillRunStore().getState();
  const isAsked = useTreadmillRun((run) => run.isFinishing && isUnderWay(run));
  const distanceM = useTreadmillRun((run) => run.distanceM);
  const elapsedS = useTreadmillRun((run) => run.elapsedS);
  const effort = useTreadmillRun((run) => run.effort);
  const consoleText = useTreadmillRun((run) => run.consoleText);
  // Putting aside is offered if the run is marked as unsaved or the phone is offline. Otherwise
  // the card gets undefined for it.
  const isUnsaved = useTreadmillRun((run) => run.isUnsaved);
  const isOnline = useIsOnline();
  // Stands after the hooks, which React needs to be called in the same order at each render, also
  // while nothing is asked.
  if (!isAsked) return null;
  return (
    <FinishCard
      distanceM={distanceM}
      elapsedS={elapsedS}
      shortTitle="Less than 100 m recorded — discard this run?"
      effort={effort}
      onRate={rate}
      onGoOn={resume}
      onPutAside={isUnsaved || !isOnline ? onPutAside : undefined}
      {...answers}
    >
      <View style={styles.console}>
        <AppText color="soft" align="center">
          Distance on the treadmill display? Overrides the estimate — optional.
        </AppText>
        <FormInput
          label={`${kilometres(distanceM)} estimated`}
          aria-label="Distance on the treadmill display"
          number={CONSOLE_DISTANCE}
          value={consoleText}
          onChangeText={typeConsole}
        />
      </View>
    </FinishCard>
  );
}

const styles = StyleSheet.create({ console: { gap: space.s } });
