/*
 * Chooses what stands in the place of messages by the phase of message recovery. Waiting, failure,
 * the recovery code and the identity confirmation are drawn here through shared widgets, while
 * setup and unlocking go to their own forms, which get the whole props and pick what they need. It
 * holds no state: phase, error and the texts to show come in as props, and presses go out through
 * the callbacks, so the next phase comes from the parent.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { Spinner } from '@/shell/widgets/Spinner';

import type { MessageRecoveryAccessState } from '../useMessageRecoveryAccess';
import { ConfirmText } from './ConfirmText';
import { SetupRecovery } from './SetupRecovery';
import { UnlockRecovery } from './UnlockRecovery';

export interface MessageRecoveryPromptProps extends Pick<
  MessageRecoveryAccessState,
  | 'phase'
  | 'error'
  | 'replacesPassword'
  | 'recoveryCode'
  | 'reanchorFingerprint'
  | 'operationStage'
  | 'pendingDeviceApproval'
> {
  /**
   * Taken by index from the access state, so the signatures here can't drift from its methods.
   * UnlockRecovery relies on the answer of the device link request, from which it reads an id.
   */
  onSetup: MessageRecoveryAccessState['setup'];
  onUnlock: MessageRecoveryAccessState['unlock'];
  onRequestDeviceLink: MessageRecoveryAccessState['requestTrustedDeviceApproval'];
  /** Goes on without recovery. */
  onContinue(): void;
  onRetry(): void;
  onCodeSaved(): Promise<void>;
  onConfirmReanchor(): Promise<void>;
}

/** Stands in place of messages until this device may read them. */
export function MessageRecoveryPrompt(props: MessageRecoveryPromptProps) {
  const { phase, error, pendingDeviceApproval, onContinue } = props;
  // Each case returns and there is no default, so a new phase needs its own case here; without one
  // the component would return undefined.
  switch (phase) {
    case 'checking':
      return (
        <View role="status" accessibilityLiveRegion="polite" style={styles.middle}>
          <Spinner />
          <AppText color="soft">Preparing encrypted messages…</AppText>
        </View>
      );
    case 'error':
      return (
        <View style={styles.middle}>
          <EmptyState
            icon="lock-alert-outline"
            isLocked
            title="Encrypted messages didn’t unlock"
            message={error}
            actions={[{ label: 'Try again', onPress: props.onRetry }]}
          />
        </View>
      );
    case 'setup':
      return <SetupRecovery {...props} />;
    case 'locked':
      return <UnlockRecovery {...props} />;
    // This case and 'reanchor_confirm' return the same component at the same place, so React would
    // carry its state from one to the other. The key on the phase gives each a fresh instance. No
    // skip is passed here.
    case 'recovery_code':
      return (
        <ConfirmText
          key={phase}
          icon="key-outline"
          title="Save your recovery code"
          text="Keep this somewhere private. It restores encrypted history if you forget your recovery password."
          shown={props.recoveryCode}
          error={error}
          label="I saved it"
          busyLabel="Finishing…"
          onConfirm={props.onCodeSaved}
        />
      );
    // Going on without restoring is offered only while no device approval is pending.
    case 'reanchor_confirm':
      return (
        <ConfirmText
          key={phase}
          icon="shield-alert-outline"
          title="Confirm recovery identity change"
          text="Your password or recovery code unlocked this encrypted vault, but this device’s older safety pin is outside the retained transition history. Confirm the new fingerprint only if you expected a recovery reset."
          shown={props.reanchorFingerprint}
          error={error}
          label="Trust this recovery identity"
          busyLabel="Please wait…"
          onConfirm={props.onConfirmReanchor}
          skip={
            pendingDeviceApproval ? undefined : { label: 'Cancel and continue without restoring', onPress: onContinue }
          }
        />
      );
    case 'ready':
      return null;
  }
}

const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.m, padding: space.l },
});
