import { useRef, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import { DialogCard } from '@/shell/widgets/layers/DialogCard';

interface Choice {
  label: string;
  onPress(): void;
}

interface ChoiceDialogProps {
  title: string;
  text: string;
  /** The first is what most people want. */
  choices: readonly [Choice, Choice];
  onClose(): void;
  /** Shows between the text and the choices. */
  children?: ReactNode;
}

/** Offers two ways to go on, and closes before it goes one of them. Mount it only while it is open. */
export function ChoiceDialog({ title, text, choices: [first, second], onClose, children }: ChoiceDialogProps) {
  const isChosen = useRef(false);
  const choose = ({ onPress }: Choice) => {
    // A second tap can come before the dialog is gone.
    if (isChosen.current) return;
    isChosen.current = true;
    onClose();
    onPress();
  };
  return (
    <DialogCard title={title} onClose={onClose}>
      <AppText color="soft">{text}</AppText>
      {children}
      <View style={styles.choices}>
        <Button label={first.label} size="large" stretch onPress={() => choose(first)} />
        <AppText type="small" color="muted" align="center">
          or
        </AppText>
        <Button label={second.label} kind="quiet" size="large" stretch onPress={() => choose(second)} />
      </View>
    </DialogCard>
  );
}

const styles = StyleSheet.create({ choices: { gap: space.s } });
