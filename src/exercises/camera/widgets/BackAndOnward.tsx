import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { Button, type ButtonProps } from '@/shell/widgets/Button';

type Way = Pick<ButtonProps, 'label' | 'onPress'>;

/** The two ways out of a step, the one that leads on at the right. */
export const BackAndOnward = ({ back, onward }: { back: Way; onward: Way }) => (
  <View style={styles.row}>
    <View style={styles.half}>
      <Button {...back} kind="quiet" size="large" stretch />
    </View>
    <View style={styles.half}>
      <Button {...onward} size="large" stretch />
    </View>
  </View>
);

const styles = StyleSheet.create({ row: { flexDirection: 'row', gap: space.s }, half: { flex: 1 } });
