import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { size, space } from '../theme';
import { FittedText } from './FittedText';
import { HeaderFade } from './look/HeaderFade';
import { IconButton } from './IconButton';
import { useInsets } from './look/useInsets';

export interface ScreenHeaderProps {
  title: string;
  /** Given by a screen that lies over another one: draws the back arrow. */
  onBack?(): void;
  /** What a screen reader calls that arrow. */
  backLabel?: string;
  /** Given by a screen of the drawer: draws the menu button. */
  onMenu?(): void;
  /** Stands before the title. */
  leading?: ReactNode;
  /** Follows the title, such as a tag that belongs to it. */
  beside?: ReactNode;
  /** Round buttons, and at most one small button with a label. */
  actions?: ReactNode;
  /** Rows that stay with the title, such as the tabs of the screen. */
  children?: ReactNode;
}

export function ScreenHeader({
  title,
  onBack,
  onMenu,
  backLabel = 'Back',
  leading,
  beside,
  actions,
  children,
}: ScreenHeaderProps) {
  const insets = useInsets();
  return (
    <View style={[styles.header, { paddingTop: insets.top + space.s }]}>
      <View style={[styles.row, (onBack ?? onMenu) && styles.pushed]}>
        {onBack && <IconButton icon="arrow-left" label={backLabel} color="text" onPress={onBack} />}
        {onMenu && <IconButton icon="menu" label="Menu" color="text" onPress={onMenu} />}
        {leading}
        <View style={[styles.title, !beside && styles.wide]}>
          <FittedText type="title" role="heading" minimumScale={0.72}>
            {title}
          </FittedText>
        </View>
        {beside && <View style={styles.wide}>{beside}</View>}
        {actions && <View style={styles.actions}>{actions}</View>}
      </View>
      {children && <View style={styles.rows}>{children}</View>}
      <HeaderFade />
    </View>
  );
}

const styles = StyleSheet.create({
  // Above what follows it, which scrolls under its lower edge.
  header: { zIndex: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, paddingHorizontal: space.l },
  rows: { gap: space.s, paddingTop: space.s, paddingHorizontal: space.l },
  // Beside the arrow and three buttons there has to be room for a title on a narrow phone.
  pushed: { gap: space.s, paddingLeft: space.s },
  title: { flexShrink: 1, paddingVertical: (size.touch - 32) / 2 },
  wide: { flex: 1 },
  // Stretched, a small button is as high as the round ones beside it.
  actions: { flexDirection: 'row', gap: space.s },
});
