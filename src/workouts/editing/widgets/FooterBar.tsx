import { StyleSheet, View } from 'react-native';

import { color, space } from '@/shell/theme';
import { Button, type ButtonProps } from '@/shell/widgets/Button';
import { useInsets } from '@/shell/widgets/useInsets';

/** Closes a screen with its one action. */
export function FooterBar(button: Pick<ButtonProps, 'label' | 'onPress' | 'kind' | 'busy' | 'disabled'>) {
  const insets = useInsets();
  return (
    <View style={[styles.bar, { paddingBottom: insets.bottom + space.l }]}>
      <Button {...button} size="large" stretch />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { padding: space.l, borderTopWidth: 1, borderTopColor: color.divider, backgroundColor: color.raised },
});
