/*
 * Lets somebody enter a run by hand, starting from a planned session if the route parameters
 * describe one. Typed values live in a kept form that outlasts the screen; saving checks them,
 * turns them into a request and hands that to the running store. Once the store has the run, the
 * form is finished and the button stays off until the screen closes, after any celebration. If no
 * answer comes, the form stays as it is and the run can be put aside for later instead.
 */
import { useEffect, useState, type ReactNode } from 'react';
import { useLocalSearchParams } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { refusalOr } from '@/core/api/apiError';
import { isUnanswered } from '@/core/api/apiRequest';
import { localToday } from '@/core/localDate';
import { logFailure } from '@/core/logFailure';
import { appAlert } from '@/shell/dialog/appAlert';
import { Chip, ChipRow, DraftNote, FormScroller, LabelledField, useForm } from '@/shell/form';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, runTypeColor, space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { useRunCelebrations } from '../celebrations/useRunCelebrations';
import { formatPace, RUN_TYPE_LABEL } from '../format';
import { goBack, useClose } from '../goBack';
import { checkRunForm, DISTANCE, HEART_RATE, isLocalDate, paceOf, type RunForm } from '../logging/runForm';
import { ShoePicker } from '../logging/ShoePicker';
import type { RunLogRequest, RunType } from '../records';
import { useRunningStore } from '../store';
import { saveFormLater } from '../unsaved/saveLater';

/**
 * Used both as the fallback when the server refuses and as the message when it doesn't answer.
 */
const FAILED = 'Could not save the run.';

/**
 * Object.entries widens the keys to string, so the cast brings the type back. The chips appear in
 * the order of the labels.
 */
const runTypes = Object.entries(RUN_TYPE_LABEL) as [RunType, string][];

/** The form begins with what was planned. */
function usePlannedForm() {
  const { plannedKm = '', plannedType, date = '' } = useLocalSearchParams<Record<string, string>>();
  // Worked out once, on the first render, so the starting values don't shift if midnight passes
  // while the screen is open. ISO dates sort as text: with today at 2026-07-07, a plan for
  // 2026-07-05 keeps its day, while 2026-07-09 or an unreadable date becomes today.
  const [planned] = useState((): RunForm => {
    const today = localToday();
    return {
      distance: plannedKm,
      time: '',
      runType: (plannedType || 'easy') as RunType,
      // Who logs a session ahead of its day has run it today.
      date: isLocalDate(date) && date < today ? date : today,
      heartRate: '',
      notes: '',
      shoeId: null,
    };
  });
  // The last argument is built from the raw parameters, "6.5 long 2026-07-09" for instance, and
  // not from the date settled on above. It therefore stays the same for one planned session
  // whatever day it is opened.
  const kept = useForm('run', planned, `${plannedKm} ${plannedType} ${date}`);
  // Who comes back to it tomorrow has still run today.
  const change = (fields: Partial<RunForm>) => kept.change((form) => ({ date: form.date, ...fields }));
  // This change replaces the one in kept, so each edit made on the screen also stores the date.
  // The edited fields are spread after it, which lets a date typed by the user win.
  return { ...kept, change };
}

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <View role="group" aria-label={title} style={styles.section}>
    <AppText type="over" color="muted">
      {title}
    </AppText>
    {children}
  </View>
);

/** For a run that nothing has tracked. */
export function LogRunScreen() {
  const kept = usePlannedForm();
  const { form, change, finish } = kept;
  const { isBusy, run } = useWork({ alert: 'Error' });
  // A tap while the screen closes would save the run once more.
  const [isSaved, setIsSaved] = useState(false);
  // Closing goes through here and not through goBack, which the header uses: an answer can arrive
  // when the user is already on another page.
  const leave = useClose();
  // The celebration is handed the way out, so log never leaves by itself.
  const { celebrate, overlays } = useRunCelebrations(leave);
  const bottomSpace = useBottomSpace();
  const pace = paceOf(form);

  // Runs once per mount. Shoes are optional, so a failure is only logged and the form can still be
  // saved.
  useEffect(() => {
    useRunningStore
      .getState()
      .fetchShoes()
      .catch((error: unknown) => logFailure('The shoes could not be loaded', error));
  }, []);

  // Ends the form but doesn't navigate. It may run only once the run is saved or about to be put
  // aside, because finishing gives up the kept values that a second try would need.
  const close = () => {
    setIsSaved(true);
    finish();
  };
  // Closes before it waits, so the button is off while the run is being stored. The runs are read
  // from the store at the tap, not from the render that opened the dialog.
  const saveLater = async (request: RunLogRequest) => {
    close();
    await saveFormLater(request, useRunningStore.getState().runs);
    leave();
  };
  const log = async (request: RunLogRequest) => {
    const { logRun, fetchSummary, fetchPlan } = useRunningStore.getState();
    // The only step that is awaited. If it rejects, nothing below happens: the form keeps its
    // values and the button can be used again.
    const { isFirstRun, newPrs } = await logRun(request);
    const { run_type: runType, distance_m: distanceM, duration_s: durationS } = request;
    close();
    celebrate({ isFirstRun, runType, distanceM, durationS }, newPrs);
    // The statistics count the run when somebody looks at them next; nobody has to wait for that here.
    fetchSummary().catch((error: unknown) => logFailure('The statistics could not be loaded', error));
    // The session that it was logged from would otherwise ask for it again.
    fetchPlan().catch((error: unknown) => logFailure('The plan could not be loaded', error));
  };
  // A problem ends it here, before any request, with the form untouched.
  const save = () => {
    const { request, problem } = checkRunForm(form);
    if (problem) return appAlert(problem.title, problem.message);
    const logOrWait = () =>
      log(request).catch((error: unknown) => {
        // Only a missing answer is handled here, and swallowing it keeps run from showing a second
        // alert. Any other error is thrown on, so that run can show the server's reason or the
        // fallback text.
        if (!isUnanswered(error)) throw error;
        appAlert('Error', FAILED, [{ text: 'Save later', onPress: () => void saveLater(request) }, { text: 'OK' }]);
      });
    void run(logOrWait, refusalOr(FAILED));
  };

  // The button reads "Saving…" also after success, until the screen has gone. The overlays stand
  // outside the scroller, so they don't move with the form.
  return (
    <View style={styles.screen}>
      <ScreenHeader title="Log a run" onBack={goBack} actions={<DraftNote of={kept} />} />
      <FormScroller contentContainerStyle={[styles.form, { paddingBottom: bottomSpace }]}>
        <View style={styles.row}>
          <LabelledField
            label="DISTANCE (KM)"
            large
            autoFocus
            number={DISTANCE}
            value={form.distance}
            onChangeText={(distance) => change({ distance })}
          />
          <LabelledField
            label="TIME (E.G. 27:30)"
            large
            keyboardType="numbers-and-punctuation"
            value={form.time}
            onChangeText={(time) => change({ time })}
          />
        </View>
        {pace ? (
          <AppText type="figureS" color="accent">
            Pace {formatPace(pace)}
          </AppText>
        ) : (
          <AppText color="muted" style={styles.hint}>
            Pace appears as you type
          </AppText>
        )}
        <Section title="RUN TYPE">
          <ChipRow>
            {runTypes.map(([type, label]) => (
              <Chip
                key={type}
                label={label}
                selected={type === form.runType}
                color={type === 'walk' ? runTypeColor.walk : undefined}
                onPress={() => change({ runType: type })}
              />
            ))}
          </ChipRow>
        </Section>
        <View style={styles.row}>
          <LabelledField
            label="DATE"
            placeholder="2026-07-07"
            value={form.date}
            onChangeText={(date) => change({ date })}
          />
          <LabelledField
            label="AVG HR (OPTIONAL)"
            placeholder="—"
            number={HEART_RATE}
            value={form.heartRate}
            onChangeText={(heartRate) => change({ heartRate })}
          />
        </View>
        <Section title="SHOES (OPTIONAL)">
          <ShoePicker chosenId={form.shoeId} onChoose={(shoeId) => change({ shoeId })} />
        </Section>
        <LabelledField
          label="NOTES"
          placeholder="How did it feel?"
          multiline
          value={form.notes}
          onChangeText={(notes) => change({ notes })}
        />
        <Button
          label={isBusy || isSaved ? 'Saving…' : form.runType === 'walk' ? 'Save walk' : 'Save run'}
          size="large"
          stretch
          disabled={isBusy || isSaved}
          onPress={save}
        />
      </FormScroller>
      {overlays}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  form: { gap: space.xl, paddingTop: space.l, paddingHorizontal: space.l },
  row: { flexDirection: 'row', gap: space.m },
  // As high as the pace that takes its place.
  hint: { lineHeight: 24 },
  section: { gap: space.s },
});
