/*
 * Draws the questions about a running goal and hands each tap on as a partial update through
 * `change`. The answers live with the parent and come back in through `form`; the only state held
 * here is whether the calendar is open. The goal type decides what is asked: a race adds distance,
 * date and target time, and a beginner gets a text in place of the choice of runs per week.
 * Switching the type clears nothing, so a distance chosen before is still there on the way back to
 * a race; `goalRequest` later sends only the fields that belong to the chosen type.
 */
import { useState } from 'react';
import { View } from 'react-native';

import { writeDay } from '@/core/format';
import { addDaysIso, localToday, type LocalDate } from '@/core/localDate';
import { CalendarModal } from '@/shell/calendar/CalendarModal';
import { Chip, ChipRow, FieldLabel, OptionCard, OptionGroup, PickerField } from '@/shell/form';
import { AppText } from '@/shell/widgets/AppText';
import type { IconName } from '@/shell/widgets/Icon';

import type { GoalType } from '../plan';
import { bumpTarget, chooseDistance, fewRunsNote, type GoalForm } from './goalForm';
import { TargetField } from './TargetField';
import { Hint } from './wizard/Hint';

/**
 * The key is what the form stores, and the remaining fields are spread into the card as its props.
 * The cards appear in this order.
 */
const GOALS: readonly { key: GoalType; label: string; desc: string; icon: IconName }[] = [
  {
    key: 'race',
    label: 'Train for a race',
    desc: 'Pick a distance and date — the plan peaks you for race day',
    icon: 'flag-checkered',
  },
  {
    key: 'fitness',
    label: 'General fitness',
    desc: 'No race — a rolling weekly plan that builds and maintains fitness',
    icon: 'heart-pulse',
  },
  {
    key: 'beginner',
    label: 'New to running',
    desc: '9-week walk-run progression to 30 minutes of continuous running',
    icon: 'seed-outline',
  },
];
/**
 * Distances in metres, matched by strict equality with `raceDistanceM`: a stored 21100 would leave
 * every card unselected. `FEWEST_RUNS` in goalForm is keyed by the same 21097, 42195 and 50000, so
 * a number changed only here would silently lose its warning about too few runs.
 */
const DISTANCES = [
  { m: 5000, label: '5K', desc: 'Fast and fun' },
  { m: 10000, label: '10K', desc: 'The classic distance' },
  { m: 21097, label: 'Half marathon', desc: '21.1 km of grit' },
  { m: 42195, label: 'Marathon', desc: 'The big one' },
  { m: 50000, label: '50K ultra', desc: 'Beyond the marathon' },
] as const;
/**
 * Null is the "Auto" chip and a real choice: it is stored as null, which lets the server decide.
 */
const RUNS_PER_WEEK = [null, 2, 3, 4, 5, 6] as const;

/**
 * A function and not a constant, because the app can stay open past midnight and the earliest race
 * day has to move along.
 */
const tomorrowIso = () => addDaysIso(localToday(), 1);
const fmtDateLong = (day: LocalDate) =>
  writeDay(day, { weekday: 'short', day: 'numeric', month: 'short', year: 'numeric' });

interface GoalFieldsProps {
  form: GoalForm;
  /** On how many days of the week the runner can run. */
  days: number;
  /**
   * Takes just the fields that differ; the owner of the form merges them into the rest.
   */
  change(form: Partial<GoalForm>): void;
}

/**
 * Choosing a distance goes through `chooseDistance`, since the target time may have to change with
 * it. Setting a target calls `bumpTarget` with 0 seconds more, which gives the distance's usual
 * time, or 3600 where there is none listed, but never less than `MIN_TARGET_S`.
 */
export function GoalFields({ form, days, change }: GoalFieldsProps) {
  const isRace = form.goalType === 'race';
  // Null when there is nothing to warn of, which includes every goal that isn't a race. For a
  // marathon, which needs 4, 3 available days give the note about days whatever chip is chosen;
  // with 5 days, "2" gives the note about runs and "Auto" gives none.
  const tooFew = fewRunsNote(form, days);
  return (
    <>
      <OptionGroup>
        {GOALS.map(({ key, ...option }) => (
          <OptionCard
            key={key}
            {...option}
            selected={key === form.goalType}
            onPress={() => change({ goalType: key })}
          />
        ))}
      </OptionGroup>
      {isRace && (
        <View>
          <FieldLabel>RACE DISTANCE</FieldLabel>
          <OptionGroup>
            {DISTANCES.map(({ m, ...option }) => (
              <OptionCard
                key={m}
                {...option}
                selected={m === form.raceDistanceM}
                onPress={() => change(chooseDistance(form, m))}
              />
            ))}
          </OptionGroup>
        </View>
      )}
      {form.goalType === 'beginner' ? (
        <AppText color="soft">
          Three short sessions a week (Mon / Wed / Sat), starting with 1-minute jogs broken up by walks. Time on feet is
          all that counts — no paces, no distance targets. Around week 7 you'll be running non-stop, and by week 9
          you'll finish 30 continuous minutes.
        </AppText>
      ) : (
        <View>
          <FieldLabel>RUNS PER WEEK</FieldLabel>
          <ChipRow>
            {RUNS_PER_WEEK.map((runs) => (
              <Chip
                key={runs}
                label={runs === null ? 'Auto' : String(runs)}
                selected={runs === form.runsPerWeek}
                onPress={() => change({ runsPerWeek: runs })}
              />
            ))}
          </ChipRow>
          <Hint>Auto scales sessions with your volume. Pick a number to lock how many days you train.</Hint>
          {tooFew && <Hint color="warn">{tooFew}</Hint>}
        </View>
      )}
      {isRace && (
        <>
          <RaceDateField value={form.raceDate} onChange={(day) => change({ raceDate: day })} />
          <TargetField
            valueS={form.targetTimeS}
            onChange={(time) => change({ targetTimeS: time })}
            onSet={() => change({ targetTimeS: bumpTarget(form, 0) })}
          />
        </>
      )}
      <View>
        <FieldLabel>STRENGTH DAYS</FieldLabel>
        <ChipRow>
          <Chip
            label="Include strength days"
            selected={form.includeStrength}
            onPress={() => change({ includeStrength: true })}
          />
          <Chip
            label="Running only"
            selected={!form.includeStrength}
            onPress={() => change({ includeStrength: false })}
          />
        </ChipRow>
        <Hint>Already have your own lifting program? Pick "Running only" and the plan stays out of your way.</Hint>
      </View>
    </>
  );
}

/**
 * Without a value the calendar opens on tomorrow, but the form stays without a date until a day is
 * picked. Tomorrow is also the earliest day on offer, in line with `formOf`, which drops a race
 * day that isn't after today.
 */
function RaceDateField({ value, onChange }: { value: LocalDate | null; onChange(day: LocalDate): void }) {
  const [isCalendarOpen, setIsCalendarOpen] = useState(false);
  return (
    <View>
      <FieldLabel>RACE DATE</FieldLabel>
      <PickerField
        label={value ? fmtDateLong(value) : 'Pick your race day'}
        icon="calendar-month-outline"
        isSet={value !== null}
        onPress={() => setIsCalendarOpen(true)}
      />
      <CalendarModal
        visible={isCalendarOpen}
        selected={value ?? tomorrowIso()}
        minDate={tomorrowIso()}
        showTodayButton={false}
        onSelect={onChange}
        onClose={() => setIsCalendarOpen(false)}
      />
    </View>
  );
}
