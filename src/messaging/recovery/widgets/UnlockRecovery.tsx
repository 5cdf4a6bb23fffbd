/*
 * Restores encrypted history with a recovery password or a recovery code, or asks another device
 * for approval while this one awaits it. One field serves both secrets: the mode picks its label,
 * its input settings and the kind that goes to onUnlock. Unlocking and asking for approval are
 * tracked as separate work, each with its own busy state. A request that succeeds leads on to the
 * link screen.
 */
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { Keyboard } from 'react-native';

import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';

import { useIsHere } from '../../useIsHere';
import type { MessageRecoveryPromptProps } from './MessageRecoveryPrompt';
import { PromptPage } from './PromptPage';
import { SubmitRecovery } from './SubmitRecovery';

type UnlockRecoveryProps = Pick<
  MessageRecoveryPromptProps,
  'error' | 'operationStage' | 'pendingDeviceApproval' | 'onUnlock' | 'onRequestDeviceLink' | 'onContinue'
>;

/**
 * The constant assertion keeps each kind a literal type, so it can be passed to onUnlock as it is.
 * The text in `other` names the way to the opposite mode. Only the password is marked as secret.
 */
const secrets = {
  password: {
    kind: 'strong_passphrase_v1',
    label: 'Recovery password',
    other: 'Use recovery code instead',
    input: { secret: true, autoComplete: 'current-password' },
  },
  code: {
    kind: 'recovery_code_v1',
    label: 'Recovery code',
    other: 'Use recovery password instead',
    input: { autoComplete: 'off', importantForAutofill: 'no' },
  },
} as const;

export function UnlockRecovery(props: UnlockRecoveryProps) {
  const { error, operationStage, pendingDeviceApproval, onUnlock, onRequestDeviceLink, onContinue } = props;
  const router = useRouter();
  const [mode, setMode] = useState<keyof typeof secrets>('password');
  const [secret, setSecret] = useState('');
  const [isShown, setIsShown] = useState(false);
  // Only the busy state is taken from this one; the error shown for unlocking is the one that
  // comes as a prop.
  const { isBusy, run } = useWork();
  const linking = useWork();
  const isHere = useIsHere();
  const { kind, label, other, input } = secrets[mode];

  // Also called with an empty text when the mode changes, so a half-typed password doesn't end up
  // in the field for the code.
  const type = (text: string) => {
    linking.clearProblem();
    setSecret(text);
  };
  const submit = () =>
    run(async () => {
      // The keyboard's go key calls this too, and the disabled button doesn't hold that back.
      if (!secret) return;
      Keyboard.dismiss();
      linking.clearProblem();
      await onUnlock(kind, secret);
      // Reached only once unlocking has succeeded. After a failure the secret stays in the field,
      // so a typing mistake can be corrected.
      setSecret('');
      setIsShown(false);
    });
  const requestLink = () =>
    linking.run(async () => {
      const { id } = await onRequestDeviceLink();
      // The user may have left while the request was under way, and must not be pulled to another
      // screen then. Encoding keeps the id a single segment of the path.
      if (isHere()) router.push(`/settings/message-recovery/link/${encodeURIComponent(id)}`);
    }, 'Could not ask another device for approval.');

  return (
    <PromptPage
      icon="lock-outline"
      isLocked
      title="Restore encrypted messages"
      text={
        pendingDeviceApproval
          ? 'This new device must be approved before it can send or receive encrypted messages. Enter your recovery password or code to restore history and approve it.'
          : 'Enter your recovery password to sync encrypted history onto this device.'
      }
    >
      {pendingDeviceApproval && (
        <Button
          kind="tonal"
          size="large"
          stretch
          icon="cellphone-link"
          label={linking.isBusy ? 'Requesting approval…' : 'Approve from another device'}
          busy={linking.isBusy}
          disabled={isBusy}
          onPress={() => void requestLink()}
        />
      )}
      <Button
        kind="text"
        stretch
        label={other}
        disabled={isBusy}
        onPress={() => {
          setMode(mode === 'code' ? 'password' : 'code');
          type('');
        }}
      />
      <Field
        {...input}
        label={label}
        value={secret}
        onChangeText={type}
        editable={!isBusy}
        isShown={isShown}
        onShow={setIsShown}
        autoCapitalize="none"
        autoCorrect={false}
        spellCheck={false}
        returnKeyType="go"
        onSubmitEditing={() => void submit()}
      />
      <SubmitRecovery
        label="Restore messages"
        errors={[linking.problem, error]}
        stage={operationStage}
        isBusy={isBusy}
        disabled={!secret}
        onPress={() => void submit()}
        skip={pendingDeviceApproval ? undefined : { label: 'Continue without restoring', onPress: onContinue }}
      />
    </PromptPage>
  );
}
