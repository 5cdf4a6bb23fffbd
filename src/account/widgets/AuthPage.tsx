import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { ErrorBox } from '@/shell/form/ErrorBox';
import { FormScroller } from '@/shell/form/FormScroller';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { DRAWING } from './laneDrawing';
import { LitLane } from './LitLane';

export interface AuthPageProps {
  title: string;
  subtitle: string;
  /** Stands above the title. */
  above?: ReactNode;
  children: ReactNode;
  /** What went wrong; empty when nothing has. */
  error: string;
  /** The buttons below the form. */
  actions: ReactNode;
}

/** The form sits low, where the thumb is. The lit lane takes the room above it, and gives way to the keyboard. */
export function AuthPage({ title, subtitle, above, children, error, actions }: AuthPageProps) {
  const insets = useInsets();
  return (
    <View style={styles.page}>
      <FormScroller contentContainerStyle={styles.content}>
        <View style={[styles.room, { minHeight: insets.top + space.xl }]}>
          <View style={styles.drawing}>
            <LitLane />
          </View>
        </View>
        <View
          role="form"
          aria-label={title}
          style={[styles.form, { paddingBottom: Math.max(insets.bottom + space.l, space.xxl + space.s) }]}
        >
          {above}
          <View style={styles.heading}>
            <AppText type="figureL" role="heading" style={styles.title}>
              {title}
            </AppText>
            <AppText color="soft">{subtitle}</AppText>
          </View>
          {children}
          {error !== '' && <ErrorBox message={error} />}
          <View style={styles.actions}>{actions}</View>
        </View>
      </FormScroller>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: color.ground },
  content: { flexGrow: 1 },
  room: { flexGrow: 1, overflow: 'hidden', pointerEvents: 'none' },
  drawing: { position: 'absolute', bottom: 0, width: '100%', aspectRatio: DRAWING.width / DRAWING.height },
  form: { gap: space.l, paddingTop: space.l, paddingHorizontal: space.xl },
  actions: { gap: space.m, paddingTop: space.s },
  heading: { gap: space.xs, paddingBottom: space.m },
  // On a narrow phone a title rather takes some of the side's room than a second line.
  title: { marginRight: -space.m },
});
