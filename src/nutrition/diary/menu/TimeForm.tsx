/*
 * Lets somebody pick a time on two wheels and keeps it as a single "HH:MM" text. Hour and minute
 * are derived from that text on each render, and turning either wheel writes a new text from both.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { WheelColumn } from '@/shell/wheels/WheelColumn';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import type { MealChanges } from '../../records';
import { shortTime, timeNow, wheelTime, writeTime } from '../mealTimes';

const HOURS = Array.from({ length: 24 }, (_, hour) => hour);
/**
 * The same steps of five, 0 to 55, to which `wheelTime` rounds, so its minute is found among them.
 */
const MINUTES = Array.from({ length: 12 }, (_, step) => step * 5);

export interface TimeFormProps {
  /** Null for a meal without a time: the wheels then stand on the present one. */
  time: string | null;
  onSave(changes: MealChanges): void;
}

export function TimeForm({ time: saved, onSave }: TimeFormProps) {
  // The text itself isn't rounded: a meal at 12:03 puts the minute wheel on 5 while the button
  // reads "Set 12:03" and saves just that. Turning the hour to 13 then gives 13:05.
  const [time, setTime] = useState(() => (saved ? shortTime(saved) : timeNow()));
  const { hour, minute } = wheelTime(time);
  return (
    <View style={styles.form}>
      <View style={styles.wheels}>
        <WheelColumn
          label="Hour"
          values={HOURS}
          value={hour}
          ground="raised"
          onChange={(next) => setTime(writeTime(next, minute))}
        />
        <AppText type="figureS" color="muted">
          :
        </AppText>
        <WheelColumn
          label="Minute"
          values={MINUTES}
          value={minute}
          ground="raised"
          onChange={(next) => setTime(writeTime(hour, next))}
        />
      </View>
      <Button label={`Set ${time}`} size="large" stretch onPress={() => onSave({ time })} />
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: space.l },
  wheels: { flexDirection: 'row', alignItems: 'center', gap: space.m, paddingHorizontal: space.xxl },
});
