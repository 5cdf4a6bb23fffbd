import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { space } from '../../theme';
import { AppText } from '../AppText';
import { CenterCard } from './CenterCard';
import { IconButton } from '../IconButton';

export interface DialogCardProps {
  title: string;
  onClose(): void;
  /** What is being done has to end first. */
  isBusy?: boolean;
  /** Something was entered, which a tap beside the card must not throw away. */
  isChanged?: boolean;
  /** Follows the title, such as the note on a restored draft. */
  beside?: ReactNode;
  children: ReactNode;
}

/** A dialog that asks for one value, with a button that closes it. Mount it only while it is open. */
export const DialogCard = ({ title, onClose, isBusy = false, isChanged, beside, children }: DialogCardProps) => (
  <CenterCard
    label={title}
    scrim="scrim"
    closesOutside={!isBusy && !isChanged}
    onClose={() => {
      if (!isBusy) onClose();
    }}
  >
    <View style={styles.head}>
      <AppText type="head" role="heading" style={styles.title}>
        {title}
      </AppText>
      {beside}
      <IconButton icon="close" label="Close" disabled={isBusy} onPress={onClose} />
    </View>
    <View style={styles.content}>{children}</View>
  </CenterCard>
);

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', marginTop: -space.xs, marginRight: -space.s },
  title: { flex: 1 },
  content: { gap: space.l, marginTop: space.s },
});
