/*
 * A tappable card that invites somebody to set a goal, laid out as a row of ring, texts and
 * chevron; it holds no state and leaves whatever follows a press to the caller's `onPress`.
 */
import { StyleSheet, View } from 'react-native';

import { size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { IconRing } from '@/shell/widgets/signs/IconRing';
import { Touchable } from '@/shell/widgets/Touchable';

/** For those whom no coach looks after yet. */
export const SetGoalBanner = ({ onPress }: { onPress(): void }) => (
  <Touchable role="button" onPress={onPress} style={styles.banner}>
    <IconRing icon="chart-line" size={26} />
    <View style={styles.texts}>
      <AppText type="head">Set a goal, get coached</AppText>
      <AppText type="small" color="soft">
        Adaptive calorie targets that learn from your weight trend.
      </AppText>
    </View>
    <Icon name="chevron-right" size={size.iconMedium} color="muted" />
  </Touchable>
);

/**
 * `texts` takes the width that the ring and the chevron leave, so a long sentence wraps between
 * them.
 */
const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.l,
    ...surface.raised,
  },
  texts: { flex: 1, gap: space.xs },
});
