import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ErrorBox } from '@/shell/form/ErrorBox';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { CenterCard } from '@/shell/widgets/CenterCard';

interface EndDialogProps {
  /** Rejects when the session goes on. */
  onEnd(): Promise<void>;
  onClose(): void;
}

/** Asks before a session ends, and stays open until it has. */
export function EndDialog({ onEnd, onClose }: EndDialogProps) {
  const [isEnding, setIsEnding] = useState(false);
  const [error, setError] = useState<string | null>(null);

  const close = () => {
    if (!isEnding) onClose();
  };
  const end = async () => {
    setIsEnding(true);
    setError(null);
    try {
      await onEnd();
      onClose();
    } catch {
      setError('Could not end session.');
      setIsEnding(false);
    }
  };
  return (
    <CenterCard label="End Session" scrim="scrim" closesOutside={!isEnding} onClose={close}>
      <View style={styles.content}>
        <AppText type="head" role="heading" align="center">
          End Session
        </AppText>
        <AppText color="soft" align="center">
          Mark this session as completed? A workout will be saved to the client's history.
        </AppText>
        {error && <ErrorBox message={error} />}
        <View style={styles.buttons}>
          <View style={styles.button}>
            <Button label="Cancel" kind="quiet" stretch disabled={isEnding} onPress={close} />
          </View>
          <View style={styles.button}>
            <Button label="End Session" stretch busy={isEnding} onPress={() => void end()} />
          </View>
        </View>
      </View>
    </CenterCard>
  );
}

const styles = StyleSheet.create({
  content: { gap: space.m, paddingTop: space.s },
  buttons: { flexDirection: 'row', gap: space.s, marginTop: space.s },
  button: { flex: 1 },
});
