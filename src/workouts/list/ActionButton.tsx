import { StyleSheet, type ViewStyle } from 'react-native';

import { color, radius } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import { ACTION_WIDTH, type SwipeAction } from './SwipeRow.types';

interface ActionButtonProps extends SwipeAction {
  /** The place of the button beside the row. */
  style: ViewStyle;
}

/** Lies beside what is swiped. The card's menu has the same actions, for those who don't swipe. */
export const ActionButton = ({ label, kind, onPress, style }: ActionButtonProps) => (
  <Touchable aria-hidden tabIndex={-1} onPress={onPress} style={[styles.action, styles[kind], style]}>
    <AppText type="actionSmall" color={kind}>
      {label}
    </AppText>
  </Touchable>
);

const styles = StyleSheet.create({
  action: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    width: ACTION_WIDTH,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.card,
  },
  good: { backgroundColor: color.goodGround },
  bad: { backgroundColor: color.badGround },
});
