import type { ReactNode } from 'react';
import { KeyboardAvoidingView, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';

import { useKeyboardShown } from '../../tabs/useKeyboardShown';
import { color, duration, maxAppWidth, radius, space } from '../../theme';
import { FittedText } from '../FittedText';
import { Eased } from '../look/Eased';
import { Scrim } from './Scrim';
import { TopLayer } from './TopLayer';
import { useInsets } from '../look/useInsets';

export interface SheetProps {
  title?: string;
  /** Stands at the end of the title's row, and makes it no higher. */
  beside?: ReactNode;
  /** What a screen reader calls it, where the content has a title of its own. */
  name?: string;
  /** The back key, and a tap beside the sheet. */
  onClose(): void;
  /** False where such a tap would lose what somebody made. */
  closesOutside?: boolean;
  /** For content that scrolls by itself: the sheet then has its whole height from the start. */
  hasList?: boolean;
  children: ReactNode;
  /** Stays at the bottom while the content scrolls: the main button. */
  footer?: ReactNode;
}

const HIGHEST = 0.85;

/** Rises from the bottom over the screen. Mount it only while it is open. */
export function Sheet({
  title,
  beside,
  name = title,
  onClose,
  closesOutside = true,
  hasList,
  children,
  footer,
}: SheetProps) {
  const screen = useWindowDimensions();
  const insets = useInsets();
  const highest = screen.height * HIGHEST;
  // The keyboard covers the phone's own bar.
  const below = { paddingBottom: (useKeyboardShown() ? 0 : insets.bottom) + space.l };
  return (
    <TopLayer onRequestClose={onClose} label={name}>
      <KeyboardAvoidingView behavior="padding" style={styles.layer}>
        <Scrim onPress={closesOutside ? onClose : undefined} duration={duration.slow} />
        <Eased
          at={1}
          enters="cubic"
          translateY={[highest, 0]}
          duration={duration.slow}
          style={[styles.sheet, hasList ? { height: highest } : { maxHeight: highest }]}
        >
          <View style={styles.handle} />
          {title && (
            <View style={styles.top}>
              <View style={styles.title}>
                <FittedText type="title" role="heading" minimumScale={0.72}>
                  {title}
                </FittedText>
              </View>
              {beside && <View style={styles.beside}>{beside}</View>}
            </View>
          )}
          {hasList ? (
            children
          ) : (
            <ScrollView
              keyboardShouldPersistTaps="handled"
              style={styles.content}
              contentContainerStyle={[styles.inside, !footer && below]}
            >
              {children}
            </ScrollView>
          )}
          {footer && <View style={[styles.footer, below]}>{footer}</View>}
        </Eased>
      </KeyboardAvoidingView>
    </TopLayer>
  );
}

const styles = StyleSheet.create({
  layer: { flex: 1, justifyContent: 'flex-end' },
  sheet: {
    // Above the phone's keyboard there may be less room.
    flexShrink: 1,
    width: '100%',
    maxWidth: maxAppWidth,
    alignSelf: 'center',
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    backgroundColor: color.raised,
  },
  handle: {
    alignSelf: 'center',
    width: 36,
    height: 4,
    marginTop: space.s,
    marginBottom: space.l,
    borderRadius: radius.pill,
    backgroundColor: color.faint,
  },
  top: { flexDirection: 'row', gap: space.s, paddingHorizontal: space.l, paddingBottom: space.l },
  title: { flex: 1 },
  beside: { height: 32, justifyContent: 'center' },
  content: { flexGrow: 0, flexShrink: 1 },
  inside: { paddingHorizontal: space.l },
  footer: { paddingHorizontal: space.l, paddingTop: space.m },
});
