/*
 * Lays the latest nights out as a table, one row a night, with a dash for what wasn't measured.
 * Each night becomes an array of finished texts, and the rendering picks a colour by the text and
 * its column. The table, row and cell roles tell screen readers what the plain views don't.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { Card } from '@/shell/widgets/Card';
import type { Night } from '../records';
import { fmtSleep, shortDay } from './texts';

const MOST_NIGHTS = 7;

/**
 * The order has to match the headings DAY, HRV, RHR, SLEEP. The dash is compared again below to
 * mute the cell, so both places need the same character.
 */
const cells = ({ date, hrvRmssdMs, restingHr, sleepMinutes }: Night) => [
  shortDay(date),
  hrvRmssdMs === null ? '—' : `${Math.round(hrvRmssdMs)} ms`,
  restingHr === null ? '—' : `${Math.round(restingHr)} bpm`,
  sleepMinutes === null ? '—' : fmtSleep(sleepMinutes),
];

/** The latest nights as the watch has measured them, newest first. */
export function RecentSignals({ days }: { days: readonly Night[] }) {
  if (days.length === 0) return null;
  // Takes from the end, so `days` must come oldest first: of ten nights, the tenth down to the
  // fourth are shown. `slice` makes a new array, so `reverse` leaves the prop untouched.
  const nights = days.slice(-MOST_NIGHTS).reverse();
  return (
    <Card title="RECENT SIGNALS">
      <View role="table" aria-label="Recent signals" style={styles.table}>
        <View role="row" style={styles.row}>
          {['DAY', 'HRV', 'RHR', 'SLEEP'].map((head) => (
            <AppText key={head} role="columnheader" type="over" color="muted" style={styles.cell}>
              {head}
            </AppText>
          ))}
        </View>
        {nights.map((night) => (
          <View key={night.date} role="row" style={styles.row}>
            {cells(night).map((text, column) => (
              <AppText
                key={column}
                role="cell"
                type="small"
                color={text === '—' ? 'muted' : column === 0 ? 'soft' : 'text'}
                style={[styles.cell, styles.figures]}
              >
                {text}
              </AppText>
            ))}
          </View>
        ))}
      </View>
      <AppText type="caption" color="muted">
        Overnight signals from your watch. The score compares each morning to your own rolling baseline — never to
        anyone else&apos;s.
      </AppText>
    </Card>
  );
}

const styles = StyleSheet.create({
  table: { gap: space.s },
  row: { flexDirection: 'row', gap: space.s },
  cell: { flex: 1 },
  figures: { fontVariant: ['tabular-nums'] },
});
