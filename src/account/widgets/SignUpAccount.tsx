/*
 * Asks for the username, the password twice and, if wanted, a trainer, once an email is known. The
 * form lives with the parent: each field reports its change through onChange and is drawn again
 * from what comes back. Messages, password strength and whether the button can be pressed all
 * follow from that form on every render, so no check has to be started by hand. The trainer is
 * kept apart from the form, in trainerChoice.
 */
import { useRef } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';

import { StageDots } from '@/shell/form/StageDots';
import { color, radius, size, space, type } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Field, type FieldProps } from '@/shell/widgets/Field';
import { Icon } from '@/shell/widgets/Icon';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';

import { passwordStrength, type PasswordStrength } from '../passwordStrength';
import { canCompleteSignUp, type SignUpForm, signUpMessages } from '../signUpForm';
import type { TrainerChoice } from '../useTrainerChoice';
import { AuthPage } from './AuthPage';
import { TrainerPicker } from './TrainerPicker';

export interface SignUpAccountProps {
  form: SignUpForm;
  /**
   * Gets just the field that changed, so the receiver has to merge it into the form and not
   * replace the form by it.
   */
  onChange(change: Partial<SignUpForm>): void;
  trainerChoice: TrainerChoice;
  /** False while there is no sign-up to complete. */
  started: boolean;
  error: string;
  /**
   * Shown on the create button only; the fields don't look at it.
   */
  busy: boolean;
  /**
   * Called by the button and by the go key of the last field. The button alone looks at started
   * and canCompleteSignUp, so the receiver can't take a complete form for granted.
   */
  onCreate(): void;
  onOtherEmail(): void;
}

/** The second stage of the sign-up. */
export function SignUpAccount(props: SignUpAccountProps) {
  const { form, onChange, trainerChoice, started, error, busy, onCreate, onOtherEmail } = props;
  // This and the next ref let the next key lead from username to password to confirmation.
  const passwordField = useRef<TextInput>(null);
  const confirmationField = useRef<TextInput>(null);
  // Worked out for all three fields at once, with an empty text where there is nothing to say.
  const messages = signUpMessages(form);
  const strength = passwordStrength(form.password);

  // The username is put in lower case as it is typed, so "Anna" stands in the field as "anna" and
  // is never refused for its capitals. The first two fields submit without losing focus, which
  // keeps the keyboard up while the focus moves on. The email is there to read, not to edit:
  // changing it means going back by the second button.
  return (
    <AuthPage
      above={<StageDots count={2} active={2} />}
      title="Set up your account"
      subtitle="Pick a username for your Kavel profile — at least 4 characters, lowercase only."
      error={error}
      actions={
        <>
          <Button
            label="Create account"
            size="large"
            stretch
            busy={busy}
            disabled={!started || !canCompleteSignUp(form)}
            onPress={onCreate}
          />
          <Button label="Use a different email" kind="text" stretch onPress={onOtherEmail} />
        </>
      }
    >
      {form.email !== '' && (
        <View style={styles.email}>
          <Icon name="email-outline" size={size.iconSmall} color="muted" />
          <AppText type="small" color="soft" numberOfLines={1} style={styles.emailText}>
            {form.email}
          </AppText>
        </View>
      )}
      <CheckedField
        label="Username"
        autoFocus
        message={messages.username}
        value={form.username}
        onChangeText={(username) => onChange({ username: username.toLowerCase() })}
        autoComplete="username"
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => passwordField.current?.focus()}
      />
      <CheckedField
        ref={passwordField}
        label="Password"
        secret
        message={messages.password}
        value={form.password}
        onChangeText={(password) => onChange({ password })}
        autoComplete="new-password"
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => confirmationField.current?.focus()}
        strength={strength}
      />
      <CheckedField
        ref={confirmationField}
        label="Confirm password"
        secret
        message={messages.confirmation}
        value={form.confirmation}
        onChangeText={(confirmation) => onChange({ confirmation })}
        autoComplete="new-password"
        returnKeyType="go"
        onSubmitEditing={onCreate}
      />
      <TrainerPicker choice={trainerChoice} />
    </AuthPage>
  );
}

/**
 * Everything but these two goes on to Field as it came.
 */
type CheckedFieldProps = FieldProps & { message: string; strength?: PasswordStrength };

/** A field with a line below it for what is to be said about its value: nothing moves when that comes or goes. */
function CheckedField({ message, strength, ...field }: CheckedFieldProps) {
  // The line below holds its height even when empty. A message takes the place of the strength
  // bar, but the strength's label stays beside it: a password with something wrong shows the
  // message and its label, one without shows the bar and its label. An empty label hides both bar
  // and label. Capitals and correction are switched off after the spread, so a caller can't switch
  // them on again.
  return (
    <View style={styles.checked}>
      <Field {...field} autoCapitalize="none" autoCorrect={false} />
      <View style={styles.line}>
        {message !== '' && (
          <AppText type="caption" color="bad" numberOfLines={1} style={styles.wide}>
            {message}
          </AppText>
        )}
        {strength && strength.label !== '' && (
          <>
            {message === '' && (
              <View style={styles.wide}>
                <ProgressBar value={strength.ratio} label="Password strength" color={strength.color} />
              </View>
            )}
            <AppText type="caption" color={strength.color}>
              {strength.label}
            </AppText>
          </>
        )}
      </View>
    </View>
  );
}

/**
 * The gap of space.xs above the line is taken back by the negative margin below it. A checked
 * field is thus as high as the field plus one line of caption, and the form's own gap comes on
 * top. The line's least height is that of a caption, so it has to follow if the message gets
 * another type.
 */
const styles = StyleSheet.create({
  email: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    maxWidth: '100%',
    gap: space.s,
    paddingVertical: space.xs,
    paddingHorizontal: space.m,
    borderRadius: radius.pill,
    backgroundColor: color.raised,
  },
  emailText: { flexShrink: 1 },
  // The line takes the place of the space between two fields.
  checked: { gap: space.xs, marginBottom: -space.xs },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: type.caption.lineHeight },
  wide: { flex: 1 },
});
