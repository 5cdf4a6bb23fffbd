/*
 * Asks for a new recovery password and hands it to onSetup. The two texts and the strength verdict
 * live here; RecoveryPasswordEditor changes them, and SubmitRecovery shows errors, progress and
 * buttons. Submitting needs a strong verdict and two equal texts, and the password is asserted
 * once more before it is handed on.
 */
import { useState } from 'react';
import { Keyboard } from 'react-native';

import { assertStrongRecoveryPassword } from '@/e2ee/vault/password/rules';
import { useWork } from '@/shell/useWork';

import { currentRecoveryPasswordPersonalInputs } from '../personalInputs';
import { USE_TYPED_PASSWORD } from '../setupPassword';
import type { MessageRecoveryPromptProps } from './MessageRecoveryPrompt';
import { PromptPage } from './PromptPage';
import { RecoveryPasswordEditor } from './RecoveryPasswordEditor';
import { SubmitRecovery } from './SubmitRecovery';

type SetupRecoveryProps = Pick<
  MessageRecoveryPromptProps,
  'error' | 'replacesPassword' | 'operationStage' | 'pendingDeviceApproval' | 'onSetup' | 'onContinue'
>;

/**
 * Leaves what was typed after a failure: the next attempt goes on with the same vault, which only opens with the same
 * password, and a suggested one may be written nowhere else yet.
 */
export function SetupRecovery({
  error,
  replacesPassword,
  operationStage,
  pendingDeviceApproval,
  onSetup,
  onContinue,
}: SetupRecoveryProps) {
  const [password, setPassword] = useState('');
  const [confirmation, setConfirmation] = useState('');
  // Starts as false, which keeps the empty form from being submitted: its two empty texts are
  // equal and would pass the other condition.
  const [isStrong, setIsStrong] = useState(false);
  const { isBusy, problem, run, clearProblem } = useWork();

  // Wraps a setter so that editing either field also removes the problem of the last attempt. The
  // error that comes as a prop is the parent's and isn't touched.
  const change = (set: (text: string) => void) => (text: string) => {
    clearProblem();
    set(text);
  };
  const submit = () =>
    run(async () => {
      Keyboard.dismiss();
      // The inner await comes first: when the assertion rejects, onSetup isn't called. The
      // personal inputs are read at this moment, not when the form opened. Both steps lie within
      // run, so the editor stays disabled until setup has ended.
      await onSetup(await assertStrongRecoveryPassword(password, currentRecoveryPasswordPersonalInputs()));
    }, 'Choose a stronger recovery password.');

  return (
    <PromptPage
      icon="shield-lock-outline"
      title="Protect your message history"
      text="Create a separate recovery password with at least 8 characters that reaches Strong. It is checked only on this device and never sent to Kavel."
    >
      <RecoveryPasswordEditor
        passwordLabel="Recovery password"
        password={password}
        confirmation={confirmation}
        onPasswordChange={change(setPassword)}
        onConfirmationChange={change(setConfirmation)}
        onValidityChange={setIsStrong}
        disabled={isBusy}
      />
      <SubmitRecovery
        label={replacesPassword ? USE_TYPED_PASSWORD : 'Set up recovery'}
        errors={[problem, error]}
        stage={operationStage}
        isBusy={isBusy}
        disabled={!isStrong || confirmation !== password}
        onPress={() => void submit()}
        skip={pendingDeviceApproval ? undefined : { label: 'Not now', onPress: onContinue }}
      />
    </PromptPage>
  );
}
