/*
 * Asks for the recovery password or, after a switch, the recovery code, and passes the text on
 * together with which of the two it is. One piece of state holds the text for both fields. The
 * button and the keyboard's submit key share one path.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';

import { TaskSheet } from './TaskSheet';

interface UnlockSheetProps {
  busy: boolean;
  error: string;
  onChange(): void;
  onUnlock(secret: string, isCode: boolean): void;
  onCancel(): void;
}

const typing = { autoCapitalize: 'none', autoCorrect: false, spellCheck: false } as const;

/** Opens the vault on this device, with its password or its code. */
export function UnlockSheet({ busy, error, onChange, onUnlock, onCancel }: UnlockSheetProps) {
  const [secret, setSecret] = useState('');
  const [isCode, setIsCode] = useState(false);
  // Reports the edit first, so that the caller can clear an error about the former text.
  const type = (text: string) => {
    onChange();
    setSecret(text);
  };
  // The keyboard can submit although the button is disabled, so an empty secret and a running
  // attempt are checked here too.
  const submit = () => {
    if (secret && !busy) onUnlock(secret, isCode);
  };
  const field = { ...typing, value: secret, onChangeText: type, returnKeyType: 'go', onSubmitEditing: submit } as const;

  return (
    <TaskSheet
      title="Unlock encrypted recovery"
      action="Unlock"
      isReady={secret !== ''}
      isChanged={secret !== ''}
      busy={busy}
      error={error}
      onSubmit={submit}
      onCancel={onCancel}
    >
      {isCode ? (
        <Field key="code" {...field} label="Recovery code" autoComplete="off" importantForAutofill="no" />
      ) : (
        <Field key="password" {...field} label="Recovery password" secret autoComplete="current-password" />
      )}
      <View style={styles.other}>
        <Button
          kind="text"
          size="small"
          label={isCode ? 'Use recovery password' : 'Use recovery code'}
          onPress={() => {
            // The text is emptied with the switch, or a half-typed password would appear readable
            // in the code field, which doesn't hide its input.
            setIsCode(!isCode);
            setSecret('');
          }}
        />
      </View>
    </TaskSheet>
  );
}

const styles = StyleSheet.create({ other: { alignItems: 'flex-start', marginLeft: -space.m } });
