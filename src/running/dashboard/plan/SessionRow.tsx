/*
 * Draws the rows of a plan's week: a run, with what was planned or run, and an optional strength
 * session. SessionRow and StrengthRow turn their data into the texts and nodes that the private
 * Row lays out, so both kinds share the same columns: mark, weekday, title with further lines
 * below it, and figures at the right. None of them keeps state; a press goes straight to the
 * caller's onPress.
 */
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { writeDay } from '@/core/format';
import { color, planDayColor, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import { formatPace, formatPaceRange, RUN_TYPE_COLOR } from '../../format';
import { dayMarkOf, type RunPlanDay, type StrengthDay } from '../../plan';
import { capitalized } from '../../capitalized';

/**
 * There is no sign for 'planned', so SessionRow has to sort that mark out before it looks one up
 * here; it draws a dot in the colour of the run type instead.
 */
const MARKS = { done: '✓', partial: '~', missed: '✗' } as const;

/** A run of the week. */
export function SessionRow({ session, onPress }: { session: RunPlanDay; onPress(): void }) {
  const { day, runType, distanceKm, actual, completed, structure, paceNote } = session;
  const mark = dayMarkOf(session);
  // A pace that was run wins over the planned range. If the run is missing or has no pace (null or
  // 0), the range is written, and where that comes out empty the row says 'walk-run'.
  const pace = actual?.paceSPerKm
    ? `ran ${formatPace(actual.paceSPerKm)}`
    : formatPaceRange(session.paceLoSPerKm, session.paceHiSPerKm) || 'walk-run';
  // A run of 4.8 km on a 5 km day gives the value "4.8/5 km"; without a run it is "5 km". The
  // structure goes away once the session is completed, while the pace note stays.
  return (
    <Row
      mark={
        mark === 'planned' ? (
          <Dot color={RUN_TYPE_COLOR[runType] ?? color.faint} />
        ) : (
          <AppText type="bodyStrong" color={mark === 'partial' ? 'warn' : 'accent'}>
            {MARKS[mark]}
          </AppText>
        )
      }
      day={day}
      title={<AppText type="bodyStrong">{capitalized(runType)}</AppText>}
      value={`${actual ? `${actual.distanceKm}/` : ''}${distanceKm} km`}
      detail={pace}
      isDimmed={mark === 'missed'}
      onPress={onPress}
    >
      {!!structure && !completed && (
        <AppText type="small" color="muted">
          {structure}
        </AppText>
      )}
      {!!paceNote && (
        <AppText type="small" color="muted" style={styles.note}>
          {paceNote}
        </AppText>
      )}
    </Row>
  );
}

export const StrengthRow = ({ strength, onPress }: { strength: StrengthDay; onPress(): void }) => (
  <Row
    mark={<Dot color={planDayColor.strength} />}
    day={strength.day}
    title={
      <AppText type="bodyStrong" color={planDayColor.strengthText}>
        Strength
      </AppText>
    }
    value={`${strength.durationMin} min`}
    detail="optional"
    onPress={onPress}
  >
    {!!strength.focus && (
      <AppText type="small" color="muted">
        {strength.focus}
      </AppText>
    )}
  </Row>
);

/**
 * The prop is renamed to fill because color is already the theme's palette in this module.
 */
const Dot = ({ color: fill }: { color: string }) => <View style={[styles.dot, { backgroundColor: fill }]} />;

interface RowProps {
  mark: ReactNode;
  day: string;
  title: ReactNode;
  value: string;
  detail: string;
  isDimmed?: boolean;
  onPress(): void;
  /** Below the title. */
  children: ReactNode;
}

/**
 * The weekday column grows with the system's font size: at a fontScale of 1.5 it is 36 × 1.5 = 54
 * wide. Since the width doesn't depend on the row's content, the titles below one another start at
 * the same place.
 */
function Row({ mark, day, title, value, detail, isDimmed, onPress, children }: RowProps) {
  // As wide in each row, and never too narrow for a weekday.
  const dayWidth = 36 * useWindowDimensions().fontScale;
  return (
    <Touchable role="button" onPress={onPress} style={[styles.row, isDimmed && styles.dimmed]}>
      <View style={styles.mark}>{mark}</View>
      <AppText color="soft" style={{ width: dayWidth }}>
        {writeDay(day, { weekday: 'short' })}
      </AppText>
      <View style={styles.texts}>
        {title}
        {children}
      </View>
      <View style={styles.figures}>
        <AppText type="bodyStrong" style={styles.value}>
          {value}
        </AppText>
        <AppText type="caption" color="muted">
          {detail}
        </AppText>
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.s, minHeight: 56, paddingVertical: space.s },
  dimmed: { opacity: 0.55 },
  mark: { width: 16, minHeight: 22, alignItems: 'center', justifyContent: 'center', alignSelf: 'flex-start' },
  dot: { width: 10, height: 10, borderRadius: radius.pill },
  texts: { flex: 1, gap: 2 },
  note: { fontStyle: 'italic' },
  figures: { alignItems: 'flex-end' },
  value: { fontVariant: ['tabular-nums'] },
});
