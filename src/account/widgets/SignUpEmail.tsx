/*
 * Opens the sign-up: it says what the app offers, then asks for an email and for consent to the
 * terms. It holds no state; the email and the tick go up through onChange and come back in the
 * form. The form also decides, by way of canStartSignUp, whether Continue can be pressed.
 */
import { StyleSheet, View } from 'react-native';

import { StageDots } from '@/shell/form/StageDots';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Checkbox } from '@/shell/widgets/fields/Checkbox';
import { Field } from '@/shell/widgets/Field';
import { Icon, type IconName } from '@/shell/widgets/Icon';

import { canStartSignUp, type SignUpForm } from '../signUpForm';
import { openWebPage } from '../webPages';
import { AuthPage } from './AuthPage';

/**
 * The icon is also the key in the list, so no two lines may share one.
 */
const PROMISES: [icon: IconName, text: string][] = [
  ['chart-line', 'Track lifts, runs and body progress in one place'],
  ['heart-pulse', 'A plan that adapts to your recovery and readiness'],
  ['account-group-outline', 'Share workouts and cheer on friends'],
];

export interface SignUpEmailProps {
  form: SignUpForm;
  /**
   * Carries one field at a time, either the email or the consent; the receiver keeps the rest of
   * the form.
   */
  onChange(change: Partial<SignUpForm>): void;
  error: string;
  busy: boolean;
  /**
   * The go key of the email field calls this too, without asking canStartSignUp as the button
   * does, so it can come before the terms are accepted.
   */
  onContinue(): void;
  onSignIn(): void;
}

/** The first stage of the sign-up. */
export function SignUpEmail({ form, onChange, error, busy, onContinue, onSignIn }: SignUpEmailProps) {
  // The consent is written twice, as the checkbox's plain label and as text with links in it. A
  // change to one has to be made to the other, or the spoken and the visible words part ways.
  return (
    <AuthPage
      above={<StageDots count={2} active={1} />}
      title="Create your account"
      subtitle="Everything you train for, in one app."
      error={error}
      actions={
        <>
          <Button
            label="Continue"
            size="large"
            stretch
            busy={busy}
            disabled={!canStartSignUp(form)}
            onPress={onContinue}
          />
          <Button label="I already have an account" kind="text" stretch onPress={onSignIn} />
        </>
      }
    >
      <View style={styles.promises}>
        {PROMISES.map(([icon, text]) => (
          <View key={icon} style={styles.promise}>
            <Icon name={icon} size={size.iconMedium} color="muted" />
            <AppText type="small" color="soft" style={styles.promiseText}>
              {text}
            </AppText>
          </View>
        ))}
      </View>
      <Field
        label="Email"
        value={form.email}
        onChangeText={(email) => onChange({ email })}
        keyboardType="email-address"
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="email"
        returnKeyType="go"
        onSubmitEditing={onContinue}
      />
      <Checkbox
        label="I agree to Kavel's Terms and Privacy Policy."
        checked={form.termsAccepted}
        onChange={(termsAccepted) => onChange({ termsAccepted })}
      >
        <AppText type="small" color="soft">
          I agree to Kavel&apos;s <WebLink text="Terms" path="/terms" /> and{' '}
          <WebLink text="Privacy Policy" path="/privacy" />.
        </AppText>
      </Checkbox>
    </AuthPage>
  );
}

/**
 * Takes its paths from openWebPage, so a page that function doesn't know fails to compile. It is a
 * text and not a button, which lets it run on within the sentence.
 */
const WebLink = ({ text, path }: { text: string; path: Parameters<typeof openWebPage>[0] }) => (
  <AppText type="small" color="accent" role="link" onPress={() => openWebPage(path)}>
    {text}
  </AppText>
);

/**
 * The text of a promise takes the width beside its icon, so a long one wraps there and not below
 * the icon.
 */
const styles = StyleSheet.create({
  promises: { gap: space.s, paddingBottom: space.s },
  promise: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  promiseText: { flex: 1 },
});
