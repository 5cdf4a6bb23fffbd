/*
 * Renders the owner question held in the `useOwnerPrompt` store as a card that asks for the
 * account password, and nothing while there is no question. The inner component hands the typed
 * password to the store's `confirm` through `useWork`, whose `problem` fills the error box.
 * Success needs no handling here: `confirm` sets the stored prompt to null, and that unmounts the
 * card.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { OwnerPrompt } from '@/native/deviceOwner/types';
import { ErrorBox } from '@/shell/form';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { DialogCard } from '@/shell/widgets/layers/DialogCard';
import { Field } from '@/shell/widgets/Field';

import { useOwnerPrompt } from './ownerPrompt';

/** Belongs to the screen from which devices are approved. */
export function OwnerPasswordDialog() {
  const prompt = useOwnerPrompt((store) => store.prompt);
  // The subtitle as key gives a question about another device a fresh card, so a half-typed
  // password is not carried over to it.
  return prompt && <PasswordDialog key={prompt.subtitle} prompt={prompt} />;
}

function PasswordDialog({ prompt }: { prompt: OwnerPrompt }) {
  const { cancel, confirm } = useOwnerPrompt.getState();
  const [password, setPassword] = useState('');
  const { isBusy, problem, run } = useWork();

  // Whoever leaves the screen has not approved anything.
  useEffect(
    () => () => {
      // Compared by identity: after a confirmation the store holds null, and after a newer `ask`
      // it holds another prompt. Cancelling then would end a question that this card did not show.
      if (useOwnerPrompt.getState().prompt === prompt) cancel();
    },
    [cancel, prompt],
  );

  const check = () => {
    // The keyboard's go key gets here even while the button is disabled, so the empty password is
    // stopped here too.
    if (password) void run(() => confirm(password), 'Could not check your password. Try again.');
  };

  return (
    <DialogCard title={prompt.title} isChanged={password !== ''} onClose={cancel}>
      <View style={styles.texts}>
        <AppText type="bodyStrong">{prompt.subtitle}</AppText>
        <AppText color="soft">{prompt.description}</AppText>
      </View>
      <Field
        label="Account password"
        secret
        autoFocus
        value={password}
        onChangeText={setPassword}
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="current-password"
        returnKeyType="go"
        submitBehavior="submit"
        onSubmitEditing={check}
      />
      <ErrorBox message={problem} />
      <View style={styles.buttons}>
        <View style={styles.button}>
          <Button kind="quiet" label={prompt.cancelLabel} stretch onPress={cancel} />
        </View>
        <View style={styles.button}>
          <Button label="Approve" stretch busy={isBusy} disabled={!password} onPress={check} />
        </View>
      </View>
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  texts: { gap: space.xs },
  buttons: { flexDirection: 'row', gap: space.s },
  button: { flex: 1 },
});
