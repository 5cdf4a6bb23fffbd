import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { ErrorBox } from '@/shell/form';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Sheet } from '@/shell/widgets/layers/Sheet';

interface TaskSheetProps {
  title: string;
  action: string;
  isDangerous?: boolean;
  /** What was typed is enough to go on. */
  isReady: boolean;
  /** A tap beside the sheet would throw it away. */
  isChanged: boolean;
  busy: boolean;
  error: string;
  onSubmit(): void;
  onCancel(): void;
  children: ReactNode;
}

/** Closing it stops nothing that is under way: the screen shows what comes of it. */
export const TaskSheet = ({
  title,
  action,
  isDangerous,
  isReady,
  isChanged,
  busy,
  error,
  onSubmit,
  onCancel,
  children,
}: TaskSheetProps) => (
  <Sheet
    name={title}
    closesOutside={!isChanged}
    onClose={onCancel}
    footer={
      <View style={styles.footer}>
        <ErrorBox message={error} />
        <View style={styles.buttons}>
          <View style={styles.button}>
            <Button size="large" kind="quiet" stretch label="Cancel" onPress={onCancel} />
          </View>
          <View style={styles.action}>
            <Button
              size="large"
              kind={isDangerous ? 'danger' : 'solid'}
              stretch
              label={busy ? 'Please wait…' : action}
              busy={busy}
              disabled={!isReady}
              onPress={onSubmit}
            />
          </View>
        </View>
      </View>
    }
  >
    <View style={styles.content}>
      <AppText type="title" role="heading">
        {title}
      </AppText>
      {children}
    </View>
  </Sheet>
);

const styles = StyleSheet.create({
  content: { gap: space.l },
  footer: { gap: space.m },
  buttons: { flexDirection: 'row', gap: space.s },
  button: { flex: 2 },
  // "Rotate & remove" has to fit on a narrow phone.
  action: { flex: 3 },
});
