import { StyleSheet, View } from 'react-native';

import { ErrorBox } from '@/shell/form/ErrorBox';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { CenterCard } from '@/shell/widgets/layers/CenterCard';

interface ConfirmCardProps {
  title: string;
  message: string;
  /** What the button says that does it. */
  action: string;
  /** The card closes once it resolves. When it rejects, the card stays and says why. */
  onConfirm(): Promise<unknown>;
  /** Says why, where the failure has no words of its own. */
  failure: string;
  onClose(): void;
}

/** Asks before something that needs the server, and stays open until that is done. */
export function ConfirmCard(props: ConfirmCardProps) {
  const { title, message, action, onConfirm, failure, onClose } = props;
  const { isBusy, problem, run } = useWork();
  const confirm = async () => {
    if (await run(onConfirm, failure)) onClose();
  };
  return (
    <CenterCard label={title} scrim="scrim" onClose={() => !isBusy && onClose()}>
      <View style={styles.content}>
        <AppText type="head" role="heading" align="center">
          {title}
        </AppText>
        <AppText color="soft" align="center">
          {message}
        </AppText>
        <ErrorBox message={problem} />
        <View style={styles.buttons}>
          <View style={styles.button}>
            <Button label="Cancel" kind="quiet" stretch disabled={isBusy} onPress={onClose} />
          </View>
          <View style={styles.button}>
            <Button label={action} stretch busy={isBusy} onPress={() => void confirm()} />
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
