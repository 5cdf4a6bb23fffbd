/*
 * Shows the exercises of a strength day in a sheet and lets the user add them as a workout. The
 * button hands the day to the strength store through useWork, which supplies the busy state and
 * the alert on failure. After a success the sheet closes and, if the screen is still in focus, the
 * workouts section opens; after a failure the sheet stays, so the same button serves for another
 * try.
 */
import { StyleSheet, View } from 'react-native';
import { useNavigation } from 'expo-router';

import { refusalOr } from '@/core/api/apiError';
import { writeDay } from '@/core/format';
import { openSection } from '@/shell/navigation';
import { planDayColor, space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import type { StrengthDay } from '../../plan';
import { useStrengthStore } from './strengthStore';

export interface StrengthDaySheetProps {
  strength: StrengthDay;
  onClose(): void;
}

/** What an optional strength day is made of, and the way to train it. */
export function StrengthDaySheet({ strength, onClose }: StrengthDaySheetProps) {
  const addStrengthWorkout = useStrengthStore((store) => store.addStrengthWorkout);
  const navigation = useNavigation();
  // isBusy disables the button and changes its label while the request is under way, so a second
  // press doesn't start another one.
  const { isBusy, run } = useWork({ alert: 'Error' });
  const add = async () => {
    // A failure doesn't throw here: run reports it in an alert and gives back a falsy value.
    // Without this return the sheet would close and the app would move on although no workout was
    // added.
    if (!(await run(() => addStrengthWorkout(strength), refusalOr('Could not add the workout.')))) return;
    // Closing comes before navigating, and happens even if the user has left the screen. The t
    // parameter below carries the current time, so that a later opening differs in its parameters
    // from an earlier one.
    onClose();
    // Who has gone on meanwhile isn't called away from there.
    if (navigation.isFocused()) openSection('/workouts', { initialTab: 'workouts', t: String(Date.now()) });
  };
  return (
    <Sheet
      title={strength.title}
      onClose={onClose}
      footer={
        <Button
          label={isBusy ? 'Adding…' : 'Add to my Workouts'}
          size="large"
          stretch
          disabled={isBusy}
          onPress={() => void add()}
        />
      }
    >
      <View style={styles.content}>
        <AppText color="soft">
          {`${writeDay(strength.day, { weekday: 'long' })} · ~${strength.durationMin} min · optional`}
        </AppText>
        {strength.exercises.map(({ name, sets, reps }, index) => (
          <View key={index} style={styles.exercise}>
            <AppText type="bodyStrong" style={styles.name}>
              {name}
            </AppText>
            <AppText type="figureS" color={planDayColor.strengthText}>{`${sets} × ${reps}`}</AppText>
          </View>
        ))}
        <AppText type="small" color="muted">
          Strength work makes runners faster and harder to injure — but it's optional, and it never replaces a run.
          Prefer your own program? Turn strength days off when editing your plan.
        </AppText>
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: space.m },
  exercise: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 32 },
  name: { flex: 1 },
});
