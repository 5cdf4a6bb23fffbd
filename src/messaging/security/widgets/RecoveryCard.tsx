/*
 * Shows how far encrypted recovery has come on this device and offers the steps that fit: setting
 * up, unlocking, or changing the password and rotating the keys. A button only hands a task to
 * onBegin, so nothing is carried out by the card itself. Rotating is the one step that asks for
 * confirmation before its task begins.
 */
import { StyleSheet, View } from 'react-native';

import { appAlert } from '@/shell/dialog/appAlert';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import type { RecoveryStatus } from '../store';
import type { RecoveryTask } from '../useMessageSecurity';
import { Digits, SecurityCard } from './SecurityCard';

interface RecoveryCardProps {
  status: RecoveryStatus;
  onBegin(task: RecoveryTask): void;
}

/**
 * Looked up by state without a fallback. A further state would need a text here and a branch among
 * the buttons below, or the card would offer nothing to do.
 */
const EXPLANATIONS = {
  setup_required:
    'Set a separate recovery password with at least 8 characters that reaches Strong. It is checked only on this device and never sent to Kavel.',
  locked: 'This device must unlock the encrypted vault before it can sync recoverable history.',
  unlocked: 'Recovery is unlocked on this device. Your server backup contains ciphertext only.',
};

/** How this device stands towards the vault, and what can be done about it. */
export function RecoveryCard({ status: { state, fingerprint }, onBegin }: RecoveryCardProps) {
  // The task begins only from 'Continue'. 'Cancel' has no handler, so it leaves everything as it
  // was, and no password is asked for until the user has agreed.
  const askToRotate = () =>
    appAlert(
      'Rotate encrypted recovery keys?',
      'This creates a new recovery identity. Old history remains recoverable only because this unlocked device carries the previous encrypted key forward. Save the new recovery code.',
      [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Continue', style: 'destructive', onPress: () => onBegin({ kind: 'reset' }) },
      ],
    );

  return (
    <SecurityCard
      icon={state === 'unlocked' ? 'cloud-check-outline' : 'cloud-lock-outline'}
      title="Encrypted history recovery"
    >
      <AppText color="soft">{EXPLANATIONS[state]}</AppText>
      {fingerprint !== '' && <Digits>{fingerprint}</Digits>}
      {state === 'setup_required' && (
        <Button stretch label="Set up recovery" onPress={() => onBegin({ kind: 'setup' })} />
      )}
      {state === 'locked' && <Button stretch label="Unlock recovery" onPress={() => onBegin({ kind: 'unlock' })} />}
      {state === 'unlocked' && (
        <View style={styles.buttons}>
          <Button kind="quiet" stretch label="Change password" onPress={() => onBegin({ kind: 'change' })} />
          <Button kind="danger" stretch label="Rotate recovery keys" onPress={askToRotate} />
        </View>
      )}
    </SecurityCard>
  );
}

const styles = StyleSheet.create({ buttons: { gap: space.s } });
