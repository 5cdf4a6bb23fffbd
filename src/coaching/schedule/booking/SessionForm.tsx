/*
 * Shows the sheet in which a coach books a session, or changes one if `session` is given. What is
 * typed and tapped goes through `change` into one set of fields held by `useForm`. On submit
 * `checkFields` reads them: a problem becomes an alert, and a booking goes to `onCreate` or
 * `onUpdate`. Only when that promise has resolved is the draft finished and the form closed.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import type { LocalDate } from '@/core/localDate';
import { appAlert } from '@/shell/dialog/appAlert';
import { Chip, ChipRow, DraftNote, FormInput, PrimaryButton, useForm } from '@/shell/form';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import type { Client } from '../../records';
import type { CoachingSession, NewSession, SessionChanges } from '../../sessionRecords';
import { changesTo } from '../changesTo';
import { SESSION_TYPES } from '../sessionTypes';
import { ClientChips } from './ClientChips';
import {
  checkFields,
  COUNTS,
  DURATION_PRESETS,
  fieldsOf,
  MINUTES,
  NOT_SAVED,
  REPEATS,
  type SessionFields,
} from './fields';

export interface SessionFormProps {
  /** Whom the coach can book; undefined until somebody knows. */
  clients: readonly Client[] | undefined;
  /** The one to change. Without it a new one is booked. */
  session?: CoachingSession;
  /** Proposed for a new one. */
  day?: LocalDate;
  /**
   * Called after a successful save, and handed to the sheet for its own closing.
   */
  onClose(): void;
  /**
   * A rejection leaves the form open with its fields; resolving closes it.
   */
  onCreate(session: NewSession): Promise<void>;
  /**
   * `changes` is empty if nothing was changed; the call is made all the same.
   */
  onUpdate(sessionId: string, changes: SessionChanges): Promise<void>;
}

/** Mount it only while it is open. */
export function SessionForm({ clients, session, day, onClose, onCreate, onUpdate }: SessionFormProps) {
  // `fieldsOf` supplies the opening values: those of the booked session, or the defaults for
  // `day`.
  const kept = useForm('session', fieldsOf(session, day), session?.id);
  const { form: fields, change } = kept;
  // The title of the alert when a save fails; its text is the second argument of `run` below.
  const { isBusy, run } = useWork({ alert: 'Error' });

  const submit = () => {
    // Fields are checked here and not while typing, so half a date raises no alert.
    const checked = checkFields(fields);
    // Leaving before `run` means that no work starts and the fields stay as they are.
    if (checked.problem) return appAlert(checked.problem.title, checked.problem.message);
    // Client and repetition belong to a new booking only, and their sections are hidden for an
    // existing one. There `fieldsOf` fills in “none” and 8 whatever the session says, so left in
    // `wanted` they could pass for changes.
    const { client, recurrence, occurrences, ...wanted } = checked.booking;
    void run(async () => {
      // A change sends only what differs: moving a session to another date sends `scheduledAt`
      // alone. If the promise rejects, the two calls after it are skipped.
      await (session ? onUpdate(session.id, changesTo(session, wanted)) : onCreate(checked.booking));
      // Has to follow the `await`: finished earlier, the draft would be given up before it is
      // certain that the save went through.
      kept.finish();
      onClose();
    }, NOT_SAVED.message);
  };

  // Typed minutes win over the preset, so a duration chip looks selected only while the custom
  // field is empty, and tapping one empties that field. Without this, tapping 45m with 75 typed
  // would still book 75. The repetition's count appears only once something other than “Once” is
  // chosen, though the fields hold a count from the start.
  return (
    <Sheet
      title={session ? 'Edit Session' : 'New Session'}
      beside={<DraftNote of={kept} />}
      onClose={onClose}
      footer={<PrimaryButton label={session ? 'Save Changes' : 'Book Session'} loading={isBusy} onPress={submit} />}
    >
      <View style={styles.form}>
        {!session && (
          <Section title="CLIENT">
            <ClientChips clients={clients} chosen={fields.client} onChoose={(client) => change({ client })} />
          </Section>
        )}
        <View style={styles.row}>
          <FormInput
            label="DATE"
            placeholder="YYYY-MM-DD"
            keyboardType="numbers-and-punctuation"
            value={fields.date}
            onChangeText={(date) => change({ date })}
          />
          <FormInput
            label="TIME"
            placeholder="09:00 AM"
            value={fields.time}
            onChangeText={(time) => change({ time })}
          />
        </View>
        <Section title="DURATION">
          <ChipRow>
            {DURATION_PRESETS.map((minutes) => (
              <Chip
                key={minutes}
                label={`${minutes}m`}
                selected={!fields.customMinutes && minutes === fields.preset}
                onPress={() => change({ preset: minutes, customMinutes: '' })}
              />
            ))}
          </ChipRow>
          <FormInput
            label={fields.customMinutes ? `${fields.customMinutes} minutes` : 'Or enter custom minutes (e.g. 75)'}
            number={MINUTES}
            value={fields.customMinutes}
            onChangeText={(customMinutes) => change({ customMinutes })}
          />
        </Section>
        <Section title="TYPE">
          <ChipRow>
            {SESSION_TYPES.map(({ value, label, icon }) => (
              <Chip
                key={value}
                label={label}
                icon={icon}
                selected={value === fields.sessionType}
                onPress={() => change({ sessionType: value })}
              />
            ))}
          </ChipRow>
        </Section>
        <FormInput
          label="LOCATION (optional)"
          placeholder="e.g. Main gym floor"
          value={fields.location}
          onChangeText={(location) => change({ location })}
        />
        <FormInput
          label="NOTES (optional)"
          placeholder="Goals, focus areas, equipment needed..."
          multiline
          value={fields.notes}
          onChangeText={(notes) => change({ notes })}
        />
        {!session && <Repetition fields={fields} onChange={change} />}
      </View>
    </Sheet>
  );
}

/** Whether it is a series, and how long one. */
const Repetition = ({ fields, onChange }: { fields: SessionFields; onChange(typed: Partial<SessionFields>): void }) => (
  <>
    <Section title="REPEAT">
      <ChipRow>
        {REPEATS.map(({ value, label }) => (
          <Chip
            key={value}
            label={label}
            selected={value === fields.recurrence}
            onPress={() => onChange({ recurrence: value })}
          />
        ))}
      </ChipRow>
    </Section>
    {fields.recurrence !== 'none' && (
      <Section title="NUMBER OF SESSIONS">
        <ChipRow>
          {COUNTS.map((count) => (
            <Chip
              key={count}
              label={String(count)}
              selected={count === fields.occurrences}
              onPress={() => onChange({ occurrences: count })}
            />
          ))}
        </ChipRow>
      </Section>
    )}
  </>
);

/**
 * The title serves twice, as visible text and as the group's accessible name. As a constant it may
 * stand below the components that use it, because they run only after the module has loaded.
 */
const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <View role="group" aria-label={title} style={styles.section}>
    <AppText type="over" color="muted">
      {title}
    </AppText>
    {children}
  </View>
);

const styles = StyleSheet.create({
  // A field's label stands on its outline, and a sheet cuts off what goes beyond its content.
  form: { gap: space.l, paddingTop: space.s },
  row: { flexDirection: 'row', gap: space.m },
  section: { gap: space.m },
});
