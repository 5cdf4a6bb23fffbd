import { StyleSheet, View } from 'react-native';

import { size, space } from '@/shell/theme';
import type { IconName } from '@/shell/widgets/Icon';
import type { Ink } from '@/shell/widgets/look/ink';
import { PillButton, pillLooks } from '@/shell/widgets/buttons/PillButton';

export interface RunButtonProps {
  label: string;
  icon?: IconName;
  onPress(): void;
  /** The lit one; black stands on it. Without a colour it is quiet. */
  lit?: Ink;
  /** It throws something away. */
  danger?: boolean;
  /** Shows a spinner in place of the label. */
  busy?: boolean;
}

/** As large as a wet thumb needs it. Takes its share of the row. */
export const RunButton = ({ lit, danger, ...button }: RunButtonProps) => (
  <View style={styles.share}>
    <PillButton
      {...button}
      look={lit ? { ground: lit, ink: 'onAccent' } : danger ? pillLooks.danger : pillLooks.quiet}
      height={size.buttonHuge}
      type="actionLarge"
      side={space.l}
      stretch
    />
  </View>
);

const styles = StyleSheet.create({ share: { flex: 1 } });
