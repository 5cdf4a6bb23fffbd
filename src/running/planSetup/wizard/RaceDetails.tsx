/*
 * Edits the distance, date and target time of a race. The three values live in the wizard's
 * answers and are written through change; only the open state of the calendar is kept here. A
 * distance goes through chooseDistance, which settles the target time along with it, while date
 * and target are written on their own.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { addDaysIso, localToday } from '@/core/localDate';
import { CalendarModal } from '@/shell/calendar/CalendarModal';
import { FieldLabel, SectionCard } from '@/shell/form';
import { space } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';

import { DEFAULT_TARGET_S, RACE_DISTANCES } from '../../raceDistances';
import { TimeWheel } from '../TimeWheel';
import { chooseDistance, usualRaceDate } from './answers';
import { ChoiceChips } from './ChoiceChips';
import type { StepProps } from './StepProps';

/**
 * Keys are typed as plain numbers, the type raceDistanceM has in the answers.
 */
const distances = RACE_DISTANCES.map(({ m, label }) => ({ key: m as number, label }));

export function RaceDetails({ answers, change }: StepProps) {
  const [isCalendarOpen, setIsCalendarOpen] = useState(false);
  // Without a date the calendar gets the day 56 days from now as its selected one, but the answers
  // stay null until a day is picked. The earliest day is tomorrow, in line with answers.ts, where
  // a race date of today already counts as over.
  const { raceDistanceM, raceDate, targetTimeS } = answers;
  // Null means running without a time goal and shows the button instead of the wheel. That button
  // starts from the default for the chosen distance, or for 5000 m when none is chosen.
  const setTarget = (seconds: number | null) => change({ targetTimeS: seconds });
  return (
    <SectionCard title="RACE DISTANCE">
      <ChoiceChips
        choices={distances}
        isChosen={(m) => m === raceDistanceM}
        onPress={(m) => change(chooseDistance(answers, m))}
      />
      <FieldLabel>RACE DATE</FieldLabel>
      <Button
        label={raceDate ?? 'Pick a date'}
        icon="calendar-month-outline"
        kind="quiet"
        stretch
        onPress={() => setIsCalendarOpen(true)}
      />
      <FieldLabel>TARGET TIME · OPTIONAL</FieldLabel>
      {targetTimeS === null ? (
        <Button
          label="Set a target time"
          icon="timer-outline"
          kind="quiet"
          stretch
          onPress={() => setTarget(DEFAULT_TARGET_S[raceDistanceM ?? 5000] ?? null)}
        />
      ) : (
        <TimeWheel valueS={targetTimeS} onChange={setTarget} />
      )}
      <View style={styles.noTarget}>
        <Button
          label={targetTimeS === null ? 'Running to finish, no time goal ✓' : 'No target — just finish strong'}
          kind="text"
          size="small"
          onPress={() => setTarget(null)}
        />
      </View>
      <CalendarModal
        visible={isCalendarOpen}
        selected={raceDate ?? usualRaceDate()}
        minDate={addDaysIso(localToday(), 1)}
        showTodayButton={false}
        onSelect={(day) => change({ raceDate: day })}
        onClose={() => setIsCalendarOpen(false)}
      />
    </SectionCard>
  );
}

const styles = StyleSheet.create({ noTarget: { alignItems: 'center', marginTop: space.s } });
