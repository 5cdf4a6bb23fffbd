/*
 * Lets the user type a recovery password or be given one, and shows how strong it is. Both texts
 * belong to the parent; kept here are only whether they are legible, the last suggestion and the
 * work of making it. An edit of the password first withdraws validity and then hands the text up;
 * it comes back as a prop, is assessed by usePasswordStrength, and the verdict goes out through
 * the same validity callback. A suggestion takes the same path, so it needs the assessment too.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { generateSuggestedRecoveryPassword } from '@/e2ee/vault/password/rules';
import { space, type } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';
import { Spinner } from '@/shell/widgets/Spinner';

import { strengthLabel, usePasswordStrength } from '../usePasswordStrength';
import { StrengthMeter } from './StrengthMeter';

export interface RecoveryPasswordEditorProps {
  password: string;
  confirmation: string;
  onPasswordChange(password: string): void;
  onConfirmationChange(confirmation: string): void;
  /** Given true only while the current password is strong. Whether both fields match is for the parent to check. */
  onValidityChange(isStrong: boolean): void;
  disabled?: boolean;
  passwordLabel?: string;
}

/**
 * Shared by both fields so that keyboard and autofill treat them alike: no capitals or corrections
 * that would change the password, and a hint that it is a new one.
 */
const input = {
  secret: true,
  autoCapitalize: 'none',
  autoCorrect: false,
  spellCheck: false,
  autoComplete: 'new-password',
} as const;

/** Asks for a new recovery password, says how good it is, and suggests one. */
export function RecoveryPasswordEditor({
  password,
  confirmation,
  onPasswordChange,
  onConfirmationChange,
  onValidityChange,
  disabled = false,
  passwordLabel = 'New recovery password',
}: RecoveryPasswordEditorProps) {
  const { assessment, isChecking } = usePasswordStrength(password, onValidityChange);
  // One switch for both fields. Only the first field gets the handler to change it, and the
  // confirmation follows.
  const [isShown, setIsShown] = useState(false);
  // Kept for comparison with the current password: the caption about the suggestion shows only
  // while the field still holds exactly that text. One changed letter brings the general hint
  // back.
  const [suggested, setSuggested] = useState('');
  const { isBusy: isSuggesting, problem, run, clearProblem } = useWork();

  const suggest = () =>
    run(async () => {
      // Withdrawn before the wait, so the parent doesn't go on counting the earlier password as
      // strong while a new one is being made.
      onValidityChange(false);
      const suggestion = await generateSuggestedRecoveryPassword();
      setSuggested(suggestion);
      // Both fields get the same text, so they match at once. If generating fails, none of these
      // lines run and what was typed stays.
      onPasswordChange(suggestion);
      onConfirmationChange(suggestion);
      // The user has not typed this password and must be able to read it to save it.
      setIsShown(true);
    }, 'Could not generate a strong password. Try again.');

  return (
    <View style={styles.editor}>
      <View style={styles.checked}>
        <Field
          {...input}
          label={passwordLabel}
          value={password}
          editable={!disabled}
          isShown={isShown}
          onShow={setIsShown}
          onChangeText={(text) => {
            // Runs in the same event as the edit, before the new text is assessed. A strong
            // password cut down to 'finch' therefore can't be submitted on its old verdict.
            onValidityChange(false);
            clearProblem();
            onPasswordChange(text);
          }}
        />
        <StrengthMeter assessment={assessment} />
        <View style={styles.verdict}>
          {isChecking && <Spinner size={14} />}
          <AppText
            type="small"
            color={assessment?.strong && !isChecking ? 'accent' : 'soft'}
            accessibilityLiveRegion="polite"
          >
            {strengthLabel(isChecking, assessment)}
          </AppText>
        </View>
        {assessment && !assessment.strong && (
          <AppText type="small" color="soft">
            {assessment.feedback}
          </AppText>
        )}
      </View>
      <View style={styles.checked}>
        <Button
          kind="tonal"
          stretch
          icon="creation"
          label={isSuggesting ? 'Suggesting…' : 'Suggest a strong password'}
          busy={isSuggesting}
          disabled={disabled}
          onPress={() => void suggest()}
        />
        <AppText type="caption" color="muted" accessibilityLiveRegion="polite">
          {suggested !== '' && suggested === password
            ? 'Strong recovery password suggested. Save it in your password manager.'
            : 'Five random words are generated only on this device. Save the password in your password manager.'}
        </AppText>
        {problem !== '' && (
          <AppText type="small" color="bad" role="alert" accessibilityLiveRegion="assertive">
            {problem}
          </AppText>
        )}
      </View>
      <View style={styles.checked}>
        <Field
          {...input}
          label="Confirm new recovery password"
          value={confirmation}
          editable={!disabled}
          isShown={isShown}
          onChangeText={onConfirmationChange}
        />
        {confirmation !== '' && confirmation !== password && (
          <AppText type="small" color="bad">
            Passwords do not match.
          </AppText>
        )}
      </View>
    </View>
  );
}

/**
 * The minimum height of the verdict row is one line of small text, so what stands below doesn't
 * jump when the row has little or nothing in it.
 */
const styles = StyleSheet.create({
  editor: { gap: space.l },
  checked: { gap: space.s },
  verdict: { flexDirection: 'row', alignItems: 'center', gap: space.s, minHeight: type.small.lineHeight },
});
