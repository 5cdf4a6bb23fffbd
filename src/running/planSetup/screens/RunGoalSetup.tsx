import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { refusalText } from '@/core/apiError';
import { ApiRequestError } from '@/core/client';
import { addDaysIso, localToday, type LocalDate } from '@/core/localDate';
import { CalendarModal } from '@/shell/calendar/CalendarModal';
import { appAlert } from '@/shell/dialog/appAlert';
import { Chip, ChipRow, FieldLabel, OptionCard, OptionGroup, PrimaryButton } from '@/shell/form';
import { useBottomSpace } from '@/shell/scroll/useBottomSpace';
import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import type { IconName } from '@/shell/widgets/Icon';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { writeDay } from '../../dates';
import type { GoalType } from '../../plan';
import { useRunningStore } from '../../store';
import { bumpTarget, formOf, goalRequest, openingForm, type GoalForm } from '../goalForm';
import { PickerField } from '../PickerField';
import { PlanChanges } from '../PlanChanges';
import { TargetField } from '../TargetField';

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
const DISTANCES = [
  { m: 5000, label: '5K', desc: 'Fast and fun' },
  { m: 10000, label: '10K', desc: 'The classic distance' },
  { m: 21097, label: 'Half marathon', desc: '21.1 km of grit' },
  { m: 42195, label: 'Marathon', desc: 'The big one' },
  { m: 50000, label: '50K ultra', desc: 'Beyond the marathon' },
] as const;
const RUNS_PER_WEEK = [null, 2, 3, 4, 5, 6] as const;

const tomorrowIso = () => addDaysIso(localToday(), 1);
const fmtDateLong = (day: LocalDate) =>
  writeDay(day, { weekday: 'short', day: 'numeric', month: 'short', year: 'numeric' });

/** The short form of a plan's goal. The wizard asks for all the rest. */
export function RunGoalSetup() {
  const router = useRouter();
  const bottomSpace = useBottomSpace();
  const goal = useRunningStore((store) => store.goal);
  const fetchPlan = useRunningStore((store) => store.fetchPlan);
  const setupPlan = useRunningStore((store) => store.setupPlan);
  // Laid over the goal that stands, which may arrive late and then fills only the rest.
  const [chosen, setChosen] = useState<Partial<GoalForm>>({});
  const form = { ...openingForm, ...formOf(goal), ...chosen };
  const change = (next: Partial<GoalForm>) => setChosen((before) => ({ ...before, ...next }));
  const [isCalendarOpen, setIsCalendarOpen] = useState(false);
  const [isSaving, setIsSaving] = useState(false);

  useEffect(() => void fetchPlan().catch(() => {}), [fetchPlan]);

  const goBack = () => (router.canGoBack() ? router.back() : router.replace('/running'));
  const handleSave = async () => {
    if (isRace && !form.raceDistanceM) return appAlert('Pick a race', 'Choose your race distance.');
    if (isRace && !form.raceDate) return appAlert('Pick a date', 'Choose your race day from the calendar.');
    setIsSaving(true);
    try {
      await setupPlan(goalRequest(form));
      goBack();
    } catch (error) {
      const detail = error instanceof ApiRequestError && refusalText(error, 'detail');
      appAlert('Error', detail || 'Could not save your goal.');
    }
    setIsSaving(false);
  };
  const isRace = form.goalType === 'race';

  return (
    <View style={styles.screen}>
      <ScreenHeader title="Training plan" onBack={goBack} />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}
      >
        <AppText color="soft">
          The plan reads your logged runs each week — paces come from your real fitness and volume builds from what you
          actually ran.
        </AppText>
        <PickerField
          label="Full setup wizard — race calendar, schedule, injuries, plan options"
          icon="auto-fix"
          endIcon="chevron-right"
          isSet
          onPress={() => router.push('/running/setup-wizard')}
        />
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
                  onPress={() => change({ raceDistanceM: m })}
                />
              ))}
            </OptionGroup>
          </View>
        )}
        {form.goalType === 'beginner' ? (
          <AppText color="soft">
            Three short sessions a week (Mon / Wed / Sat), starting with 1-minute jogs broken up by walks. Time on feet
            is all that counts — no paces, no distance targets. Around week 7 you'll be running non-stop, and by week 9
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
          </View>
        )}
        {isRace && (
          <>
            <View>
              <FieldLabel>RACE DATE</FieldLabel>
              <PickerField
                label={form.raceDate ? fmtDateLong(form.raceDate) : 'Pick your race day'}
                icon="calendar-month-outline"
                isSet={form.raceDate !== null}
                onPress={() => setIsCalendarOpen(true)}
              />
            </View>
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

        <View style={styles.save}>
          <PrimaryButton
            label={isSaving ? 'Building plan…' : 'Start training'}
            disabled={isSaving || (isRace && !form.raceDistanceM)}
            onPress={() => void handleSave()}
          />
          {goal && !goal.enabled && (
            <AppText type="small" color="muted">
              {`Your previous plan (${goal.race_label}${goal.race_date ? ` on ${goal.race_date}` : ''}) is prefilled — tap Start training to resume it.`}
            </AppText>
          )}
          <PlanChanges onDone={goBack} />
        </View>
      </ScrollView>
      <CalendarModal
        visible={isCalendarOpen}
        selected={form.raceDate ?? tomorrowIso()}
        minDate={tomorrowIso()}
        showTodayButton={false}
        onSelect={(day) => change({ raceDate: day })}
        onClose={() => setIsCalendarOpen(false)}
      />
    </View>
  );
}

const Hint = ({ children }: { children: string }) => (
  <AppText type="small" color="muted" style={styles.hint}>
    {children}
  </AppText>
);

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: space.l, paddingTop: space.s, paddingHorizontal: space.l },
  hint: { marginTop: space.s },
  save: { gap: space.m, marginTop: space.s },
});
