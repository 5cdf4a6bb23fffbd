/*
 * Lists the user's personal records in a fixed order, with the day and the value of each. A record
 * that is tied to a run opens it through onOpenRun; the card itself neither loads nor navigates.
 * With nothing to list, it explains how records come about.
 */
import { StyleSheet, View } from 'react-native';

import { shortDay } from '@/core/format';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import { formatPrValue, PR_KIND_LABEL } from '../../format';
import type { PersonalRecord, PrKind } from '../../records';

export interface PersonalRecordsCardProps {
  records: readonly PersonalRecord[];
  onOpenRun(runId: string): void;
}

/**
 * This is the order of the rows, and also the choice of them: a record of a kind that isn't listed
 * here isn't shown.
 */
const KINDS: readonly PrKind[] = ['fastest_1k', 'fastest_5k', 'fastest_10k', 'longest_run'];

export function PersonalRecordsCard({ records, onOpenRun }: PersonalRecordsCardProps) {
  // For a kind without a record, find gives undefined, and the empty array in its place makes
  // flatMap add nothing. With two records of a kind the first one wins, which also keeps the kinds
  // unique as keys of the rows.
  const shown = KINDS.flatMap((kind) => records.find((record) => record.kind === kind) ?? []);
  // Without a runId the row is disabled and has no button role, so String(runId) isn't handed on
  // for a missing run. Of achievedAt the first ten characters are the date: "2027-01-05T07:30:00Z"
  // becomes "2027-01-05".
  return (
    <Card title="PERSONAL RECORDS">
      {shown.length === 0 && (
        <AppText type="small" color="muted">
          Run with GPS (or import splits from your watch) and your fastest 1K/5K/10K and longest run land here.
        </AppText>
      )}
      {shown.map(({ kind, value, runId, achievedAt }) => (
        <Touchable
          key={kind}
          role={runId ? 'button' : undefined}
          disabled={!runId}
          onPress={() => onOpenRun(String(runId))}
          style={styles.row}
        >
          <Icon name="trophy-outline" size={size.iconMedium} color="warn" />
          <View style={styles.texts}>
            <AppText type="bodyStrong">{PR_KIND_LABEL[kind]}</AppText>
            {achievedAt && (
              <AppText type="caption" color="muted">
                {shortDay(achievedAt.slice(0, 10))}
              </AppText>
            )}
          </View>
          <AppText type="figureS" color="accent">
            {formatPrValue(kind, value)}
          </AppText>
        </Touchable>
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: size.touch },
  texts: { flex: 1 },
});
