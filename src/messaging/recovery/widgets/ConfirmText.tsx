import { StyleSheet } from 'react-native';

import { ErrorBox } from '@/shell/form/ErrorBox';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Card } from '@/shell/widgets/Card';

import { breakable } from '../breakable';
import { PromptPage, type PromptPageProps } from './PromptPage';

interface ConfirmTextProps extends Omit<PromptPageProps, 'children'> {
  /** A code or a fingerprint, in groups that a person can copy or compare. */
  shown: string;
  error: string;
  label: string;
  busyLabel: string;
  onConfirm(): Promise<void>;
  skip?: { label: string; onPress(): void };
}

/** Goes on once the person has dealt with the text that it shows. */
export function ConfirmText({ shown, error, label, busyLabel, onConfirm, skip, ...page }: ConfirmTextProps) {
  const { isBusy, run } = useWork();
  return (
    <PromptPage {...page}>
      <Card isRaised style={styles.card}>
        <AppText type="figureM" align="center" selectable style={styles.groups}>
          {breakable(shown)}
        </AppText>
      </Card>
      <ErrorBox message={error} />
      <Button
        size="large"
        stretch
        label={isBusy ? busyLabel : label}
        busy={isBusy}
        onPress={() => void run(onConfirm)}
      />
      {skip && <Button kind="text" stretch label={skip.label} disabled={isBusy} onPress={skip.onPress} />}
    </PromptPage>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center' },
  // As many of the twelve groups in each line.
  groups: { maxWidth: 300 },
});
