/*
 * Asks for a new recovery password, typed twice, for the tasks that need one, and hands it to the
 * caller once it can be used. The two texts and the editor's verdict on strength live here, while
 * the task, the error and the busy state come from outside. Each edit is reported before it is
 * stored, and saving is open only when the verdict is good and both texts are equal.
 */
import { useState } from 'react';

import { AppText } from '@/shell/widgets/AppText';

import { USE_TYPED_PASSWORD } from '../../recovery/setupPassword';
import { RecoveryPasswordEditor } from '../../recovery/widgets/RecoveryPasswordEditor';
import type { RecoveryTask } from '../useMessageSecurity';
import { TaskSheet } from './TaskSheet';

interface NewPasswordSheetProps {
  task: RecoveryTask;
  busy: boolean;
  error: string;
  /** The error is that a setup had begun with another password. */
  replacesPassword: boolean;
  onChange(): void;
  onSave(password: string): void;
  onCancel(): void;
}

/**
 * Has a text for each kind of RecoveryTask, 'unlock' included, because the title is looked up by
 * task.kind without a fallback.
 */
const TITLES = {
  setup: 'Set up encrypted recovery',
  unlock: 'Unlock encrypted recovery',
  change: 'Change recovery password',
  reset: 'Rotate encrypted recovery keys',
  remove: 'Rotate recovery and remove device',
};

/** Every new vault has a new password, and so has one whose password is changed. */
export function NewPasswordSheet({
  task,
  busy,
  error,
  replacesPassword,
  onChange,
  onSave,
  onCancel,
}: NewPasswordSheetProps) {
  const [password, setPassword] = useState('');
  const [confirmation, setConfirmation] = useState('');
  // Set by the editor through onValidityChange. It starts as false, so nothing can be saved before
  // the editor has judged a password.
  const [isStrong, setIsStrong] = useState(false);
  // Makes the handler for either field. Calling onChange first lets the caller drop an error that
  // belonged to the former text.
  const typeInto = (set: (text: string) => void) => (text: string) => {
    onChange();
    set(text);
  };

  return (
    <TaskSheet
      title={TITLES[task.kind]}
      action={replacesPassword ? USE_TYPED_PASSWORD : task.kind === 'remove' ? 'Rotate & remove' : 'Save'}
      isDangerous={task.kind === 'remove' || task.kind === 'reset'}
      isReady={isStrong && password !== '' && confirmation === password}
      isChanged={password !== ''}
      busy={busy}
      error={error}
      onSubmit={() => onSave(password)}
      onCancel={onCancel}
    >
      {task.kind === 'remove' && (
        <AppText color="warn">
          {`Removing ${task.device.platform || 'this device'} atomically rotates encrypted recovery and retires it. Save the new recovery code shown afterward.`}
        </AppText>
      )}
      <RecoveryPasswordEditor
        password={password}
        confirmation={confirmation}
        onPasswordChange={typeInto(setPassword)}
        onConfirmationChange={typeInto(setConfirmation)}
        onValidityChange={setIsStrong}
        disabled={busy}
      />
    </TaskSheet>
  );
}
