/*
 * Lets people change their profile, and sends only what differs. The store holds the loaded
 * profile and useForm the edits; each render lays one over the other with formOf and passes the
 * resulting texts to the three cards, whose changes go back into the edits. Nothing typed touches
 * the store before a save. Saving checks the form, waits for the update, lets go of the edits that
 * were sent and then leaves for the place that the "from" parameter stands for.
 */
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { router, useLocalSearchParams, useNavigation } from 'expo-router';

import { formatApiError } from '@/core/api/apiError';
import { useProfileStore } from '@/core/profile/store';
import {
  ACTIVITY_OPTIONS,
  Chip,
  ChipRow,
  DayDots,
  DraftNote,
  EXPERIENCE_OPTIONS,
  ErrorBox,
  FieldLabel,
  FieldProblem,
  FormInput,
  FormScroller,
  GENDER_OPTIONS,
  GOAL_OPTIONS,
  PrimaryButton,
  SPORT_OPTIONS,
  SectionCard,
  Segmented,
  SportGrid,
  useForm,
  type ProfileOption,
} from '@/shell/form';
import { goBack, goUp, openSection } from '@/shell/navigation';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { Unknown } from '@/shell/widgets/waiting/Unknown';

import { readAge } from '../../age';
import { height, weight, type UnitSystem } from '../../bodyUnits';
import { BodyFatPicker } from '../../widgets/BodyFatPicker';
import { CountryPicker } from '../../widgets/CountryPicker';
import { buildPayload, formOf, problemOf, type ProfileEdits, type ProfileForm } from '../form';

const UNITS: { value: UnitSystem; label: string }[] = [
  { value: 'metric', label: 'Metric' },
  { value: 'imperial', label: 'Imperial' },
];

/** Whoever was sent here for their weight and height goes on with what these are for. */
function leaveFor(from: string | undefined): void {
  // A missing or unknown value takes the second way, to the fitness page; only "coach" reaches the
  // lines below.
  if (from === 'goals') return goBack('/(tabs)/nutrition/goals');
  if (from !== 'coach') return goUp('/(tabs)/profile/fitness');
  openSection('/(tabs)/nutrition');
  // In a step of its own, or a browser's back button would lead from there to this screen again.
  setTimeout(() => router.push('/nutrition/coach-setup'));
}

export function EditProfileScreen() {
  const navigation = useNavigation();
  const { from } = useLocalSearchParams<{ from?: string }>();
  const bottomSpace = useBottomSpace(40);
  // What remains after these three names is handed on as the profile. While its username is null,
  // the cards stay hidden.
  const { loadMe, updateProfile, isLoading, ...profile } = useProfileStore();
  // Holds changes only, not a copy of the profile, so fields that nobody touched follow whatever
  // the store loads.
  const kept = useForm<ProfileEdits>('profile', {});
  const { typed: edits, change } = kept;
  const { isBusy, problem, run } = useWork();
  const form = formOf(profile, edits);
  // Also decides whether there is anything to save: empty, it disables the button. An unreadable
  // weight over a stored one still counts, as weightKg: null, so the button can be pressed and
  // save names the mistake.
  const payload = buildPayload(profile, edits);

  // Tells "not asked yet" from "asked and got nothing": without it the first render could already
  // show a failure.
  const [hasAsked, setHasAsked] = useState(false);
  const load = useCallback(() => void loadMe().then(() => setHasAsked(true)), [loadMe]);
  useLoadWhenShown(load);

  // Works on the form, payload and edits of the render in which the button was pressed. Typing
  // during the request makes new ones and doesn't alter what is sent.
  const save = () =>
    run(async () => {
      const mistake = problemOf(form);
      // Thrown, it ends the work before the request and takes the same way as a failed one.
      if (mistake) throw new Error(mistake);
      // Has to succeed first: if it throws, the edits stay and nobody is led away.
      await updateProfile(payload);
      // Names the edits that were sent, so a last name typed while the first name was being saved
      // is kept.
      kept.letGo(edits);
      // Who has gone elsewhere meanwhile stays there.
      if (navigation.isFocused()) leaveFor(from);
    }, formatApiError);

  return (
    <View style={styles.screen}>
      <ScreenHeader title="Edit Profile" onBack={() => leaveFor(from)} actions={<DraftNote of={kept} />} />
      <FormScroller contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        {profile.username === null ? (
          <Unknown what="Your profile" heights={[360, 420]} hasFailed={hasAsked && !isLoading} onRetry={load} />
        ) : (
          <>
            <AboutYou form={form} change={change} showsCalories={profile.nutritionTracking} />
            <Body form={form} change={change} />
            <Training form={form} change={change} />
            <View style={styles.end}>
              <ErrorBox message={problem} />
              <PrimaryButton
                label="Save changes"
                loading={isBusy}
                disabled={Object.keys(payload).length === 0}
                onPress={() => void save()}
              />
            </View>
          </>
        )}
      </FormScroller>
    </View>
  );
}

interface PartProps {
  form: ProfileForm;
  change(edits: ProfileEdits): void;
}

const AboutYou = ({ form, change, showsCalories }: PartProps & { showsCalories: boolean }) => (
  <SectionCard title="About you">
    <View style={styles.pair}>
      <FormInput
        label="First name"
        autoComplete="given-name"
        value={form.firstName}
        onChangeText={(firstName) => change({ firstName })}
      />
      <FormInput
        label="Last name"
        autoComplete="family-name"
        value={form.lastName}
        onChangeText={(lastName) => change({ lastName })}
      />
    </View>
    <FieldLabel>Gender</FieldLabel>
    <Chips options={GENDER_OPTIONS} value={form.gender} onChange={(gender) => change({ gender })} />
    <View style={styles.field}>
      <FormInput label="Age" keyboardType="number-pad" value={form.age} onChangeText={(age) => change({ age })} />
      <FieldProblem problem={readAge(form.age).problem} />
      {showsCalories && (
        <AppText type="caption" color="muted" style={styles.hint}>
          Used to calculate your calorie targets
        </AppText>
      )}
    </View>
    <View style={styles.field}>
      <CountryPicker value={form.country} onChange={(country) => change({ country })} />
    </View>
  </SectionCard>
);

/**
 * A change of units stores only the new system. Typed texts keep the units they were typed in, and
 * formOf converts them: 80 typed as kg shows as 176.4 after the switch, and editing that stores it
 * as pounds.
 */
function Body({ form, change }: PartProps) {
  const { unitSystem: units } = form;
  return (
    <SectionCard title="Body">
      <Segmented onCard label="Units" options={UNITS} value={units} onChange={(unitSystem) => change({ unitSystem })} />
      <View style={[styles.pair, styles.field]}>
        <FormInput
          label={units === 'metric' ? 'Weight (kg)' : 'Weight (lb)'}
          number={weight.kinds[units]}
          value={form.weight}
          onChangeText={(text) => change({ weight: { text, units } })}
        />
        <FormInput
          label={units === 'metric' ? 'Height (cm)' : 'Height (in)'}
          number={height.kinds[units]}
          value={form.height}
          onChangeText={(text) => change({ height: { text, units } })}
        />
      </View>
      <FieldLabel optional>Body fat %</FieldLabel>
      <BodyFatPicker value={form.bodyFat} onChange={(bodyFat) => change({ bodyFat })} />
    </SectionCard>
  );
}

function Training({ form, change }: PartProps) {
  // Makes a new list instead of changing the one in the form. The first tap turns the profile's
  // sports into an edit; an added one simply goes to the end, as buildPayload sorts them anyway.
  const toggleSport = (sport: string) =>
    change({
      sports: form.sports.includes(sport) ? form.sports.filter((other) => other !== sport) : [...form.sports, sport],
    });
  // Training days can be taken back like the chips: tapping the chosen day again empties the text.
  return (
    <SectionCard title="Training" hint="Select all sports that apply">
      <SportGrid options={SPORT_OPTIONS} selected={new Set(form.sports)} onToggle={toggleSport} />
      <FieldLabel>Primary goal</FieldLabel>
      <Chips
        clears
        options={GOAL_OPTIONS}
        value={form.fitnessGoal}
        onChange={(fitnessGoal) => change({ fitnessGoal })}
      />
      <FieldLabel>Experience level</FieldLabel>
      <Chips
        clears
        options={EXPERIENCE_OPTIONS}
        value={form.experienceLevel}
        onChange={(experienceLevel) => change({ experienceLevel })}
      />
      <FieldLabel>Training days per week</FieldLabel>
      <DayDots
        value={form.trainingDays}
        onPress={(day) => change({ trainingDays: day === form.trainingDays ? '' : day })}
      />
      <FieldLabel>Activity level</FieldLabel>
      <Chips
        clears
        options={ACTIVITY_OPTIONS}
        value={form.activityLevel}
        onChange={(activityLevel) => change({ activityLevel })}
      />
    </SectionCard>
  );
}

interface ChipsProps {
  options: readonly ProfileOption[];
  value: string;
  onChange(value: string): void;
  /** A second tap takes the choice back. */
  clears?: boolean;
}

/**
 * Reports the tapped value, or an empty text when "clears" is set and the chip was chosen already.
 * Gender leaves "clears" out, so tapping its chosen chip reports the same value again and adds
 * nothing to the payload.
 */
const Chips = ({ options, value, onChange, clears }: ChipsProps) => (
  <ChipRow>
    {options.map((option) => (
      <Chip
        key={option.value}
        label={option.label}
        icon={option.icon}
        selected={option.value === value}
        onPress={() => onChange(clears && option.value === value ? '' : option.value)}
      />
    ))}
  </ChipRow>
);

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { paddingTop: space.s, paddingHorizontal: space.l },
  pair: { flexDirection: 'row', gap: space.m },
  field: { marginTop: space.l },
  hint: { marginTop: space.xs, marginLeft: space.l },
  end: { gap: space.m, marginTop: space.s },
});
