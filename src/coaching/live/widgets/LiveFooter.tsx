/*
 * Picks one of three bars by the session's status and the viewer's role: a note that it is
 * completed, a start button with the booked day, or the buttons to restart and end. It holds no
 * state and changes nothing itself; presses go to the callbacks, and a new `session` brings the
 * next bar.
 */
import { StyleSheet, View } from 'react-native';

import { weekdayAndDay } from '@/core/format';
import { color, sessionColor, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { FooterFade } from '@/shell/widgets/look/FooterFade';
import { Icon } from '@/shell/widgets/Icon';
import { useInsets } from '@/shell/widgets/look/useInsets';

import type { LiveSession } from '../../sessionRecords';

interface LiveFooterProps {
  session: LiveSession;
  onStart(): void;
  onRestart(): void;
  onEnd(): void;
}

/** What a coach does with the whole session, or that it is over. */
export function LiveFooter({ session, onStart, onRestart, onEnd }: LiveFooterProps) {
  const { status, viewerRole, scheduledAt } = session;
  // Has to come before the early return below, as React needs the same hooks in the same order at
  // each render.
  const insets = useInsets();
  const isOver = status === 'completed';
  const isAhead = status === 'upcoming';
  // A completed session has its bar for everybody, the other two are the coach's. A status other
  // than the three known here draws nothing, for the coach too. Past this line, a session that is
  // neither over nor ahead is live, which the last branch below relies on.
  if (!isOver && !(viewerRole === 'coach' && (isAhead || status === 'live'))) return null;
  return (
    <View style={[styles.bar, { paddingBottom: insets.bottom + space.m }]}>
      <FooterFade />
      {isOver ? (
        <View style={styles.over}>
          <Icon name="check-circle" color={sessionColor.completed} />
          <AppText type="bodyStrong">Session completed</AppText>
        </View>
      ) : isAhead ? (
        <View style={styles.start}>
          <AppText type="small" color="soft" align="center">
            Booked for {weekdayAndDay(scheduledAt)}
          </AppText>
          <Button label="Start Session" size="large" stretch onPress={onStart} />
        </View>
      ) : (
        <View style={styles.buttons}>
          <View style={styles.button}>
            <Button label="Restart" kind="quiet" size="large" stretch onPress={onRestart} />
          </View>
          <View style={styles.button}>
            <Button label="End Session" size="large" stretch onPress={onEnd} />
          </View>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { paddingTop: space.xs, paddingHorizontal: space.l, backgroundColor: color.ground },
  over: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.s, minHeight: 44 },
  start: { gap: space.s },
  buttons: { flexDirection: 'row', gap: space.m },
  button: { flex: 1 },
});
